#include "views/settings/outside/social_prompt.h"

#include "engine/templates/templates.h"
#include "foundation/base/event_bus.h"
#include "foundation/browser.h"
#include "foundation/ports.h"
#include "gamestate/database/transaction_db_manager.h"
#include "gamestate/transactions/progress.h"
#include "ui/controls/button.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/screen_controller.h"
#include "views/common/arrival_events.h"
#include "views/common/hud/places.h"

namespace morvane::views {

void SocialPrompt::Start() {
  Keep(GlobalEventBus::Instance()->Listen<ArrivedInDungeon>([this](const auto&) { TryShowButton(); }));
  Tutorials* const tutorials = Tutorials::Instance();
  if (followsTutorials_ && tutorials) Listen(tutorials->TutorialFinished, [this] { TryShowButton(); });
  TryShowButton();
}

bool SocialPrompt::IsDue() const {
  const auto& done = TransactionDBManager::Instance()->Live().statistics.tutorial;
  const bool isItsTurn = afterTutorialId_.empty() || done.ContainsId(afterTutorialId_) || LinkTo(afterPage_).empty();
  return isItsTurn && !done.ContainsId(tutorialId_) && !CanStartTutorial() && condition_.Evaluate();
}

void SocialPrompt::TryShowButton() {
  SceneObject* const actions = FindPlace(kActionPlace);
  if (shown_ || !actions || LinkTo(page_).empty() || !IsDue()) return;
  shown_ = &Templates::Instance()->Copy(button_, *actions);
  shown_->Object().SetSiblingIndex(0);
  Listen(shown_->Clicked, [this] { Ask(); });
}

void SocialPrompt::Ask() {
  shown_->Object().Destroy();
  Menu().PushScreen(messageBox_, {}, [this](ScreenResult answer) { OnAnswer(answer); });
}

void SocialPrompt::OnAnswer(ScreenResult answer) const {
  if (!TransactionDBManager::Instance()->ApplyTransaction(TutorialSetIdTransaction{tutorialId_})) return;
  TrackEvent(event_ + (answer == ScreenResult::Yes ? "/clicked" : "/dismissed"));
  if (answer == ScreenResult::Yes) Browser::Instance()->Open(LinkTo(page_));
}

void SocialPrompt::Serialize(Archive& ar) {
  ar("page", page_);
  ar("tutorialId", tutorialId_);
  ar("afterTutorialId", afterTutorialId_);
  ar("afterPage", afterPage_);
  ar("event", event_);
  ar("followsTutorials", followsTutorials_);
  ar("condition", condition_);
  ar("button", button_);
  ar("messageBox", messageBox_);
}

}  // namespace morvane::views
