#include "views/dungeon/scene/review_prompt.h"

#include "engine/scene/world.h"
#include "foundation/base/context_store.h"
#include "foundation/base/event_bus.h"
#include "foundation/base/log.h"
#include "rules/dungeon/game_rules.h"
#include "ui/guidance/tutorials.h"
#include "views/common/reviews.h"
#include "views/dungeon/arrival.h"

namespace morvane::views {

static void Tell(const char* line) { LogPlain(LogSeverity::Info, line); }

void ReviewPrompt::Awake() {
  Keep(GlobalEventBus::Instance()->Listen<WelcomedBack>([this](const auto&) { HandleReviews(); }));
}

void ReviewPrompt::HandleReviews() {
  ContextConfigStore& store = *ContextConfigStore::Instance();
  const auto request = store.GetConfig<ReviewRequestConfig>();
  if (!request) return;
  store.ClearConfig<ReviewRequestConfig>();
  Tell("[DungeonContext] A reviewRequest has been detected!");
  if (!Rules().AllowedToShowReview()) {
    return Tell("[DungeonContext] But canceling, review condition are not met yet!");
  }
  Run(Show(request->reviewFlow));
}

Routine ReviewPrompt::Show(std::shared_ptr<ReviewFlow> review) {
  Tell("[DungeonContext] Triggering platforms review after short delay!");
  const WorldTime& time = GetWorld().time;
  const double due = time.realNow + 1;
  co_await Until([&] { return time.realNow >= due; });
  if (TutorialIsActive()) {
    Tell("[DungeonContext] Canceling review due to tutorial active atm!");
    co_return;
  }
  Tell("[DungeonContext] Showing review flow!");
  ReviewManager::Instance()->LaunchReviewFlow(review);
}

}  // namespace morvane::views
