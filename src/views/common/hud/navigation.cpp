#include "views/common/hud/navigation.h"

#include "engine/scene/scene_object.h"
#include "ui/screens/screen_controller.h"
#include "views/common/hud/highlights.h"
#include "views/common/screen_links.h"

namespace morvane::views {

static void OpenDungeon() { Open(ScreenLink::Dungeon); }

static void OpenHeroes() {
  OpenDungeon();
  if (HighlightManager* highlights = HighlightManager::Instance()) highlights->SetCurrentContext("manageHeroes");
  Open(ScreenLink::Heroes);
}

void BarTaps::Step(bool isBarShown) {
  if (!isBarShown) next_ = nullptr;
  if (next_ && !Menu().IsBusy()) std::exchange(next_, nullptr)();
}

void MainHud::Awake() {
  Connect(*mapButton_, [] { Open(ScreenLink::Map); });
  Connect(*heroButton_, [this] {
    if (state_ != NavState::Hero) OpenHeroes();  // else he is there already
  });
  Connect(*homeButton_, OpenDungeon);
  Connect(*heroSiegeButton_, [] { Open(ScreenLink::Village, {.closed = OpenDungeon}); });
  Connect(*summonButton_, [] { Open(ScreenLink::Shop, {.closed = OpenDungeon}); });

  GlobalEventBus& bus = *GlobalEventBus::Instance();
  Keep(bus.Listen<ShowNavigation>([this](const auto&) { Show(true); }));
  Keep(bus.Listen<HideNavigation>([this](const auto&) { Show(false); }));
  Keep(bus.Listen<SetNavState>([this](const SetNavState& event) { Select(static_cast<NavState>(event.state)); }));
  Show(true);
}

void MainHud::Connect(StatefulButton& button, std::function<void()> open) {
  Listen(button.Clicked, [this, open = std::move(open)] { taps_.Take(open); });
}

void MainHud::Show(bool show) {
  isShown_ = show;
  botNavMenuAnimator_->SetBool("isShowing", show);
}

void MarkTab(StatefulButton& button, bool selected) {
  button.SetSelected(selected);
  button.Object().motion.offset.y = selected ? -6 : 0;
}

void MainHud::Select(NavState state) {
  state_ = state;
  MarkTab(*mapButton_, state == NavState::Map);
  MarkTab(*heroButton_, state == NavState::Hero);
  MarkTab(*summonButton_, state == NavState::Shop);
  MarkTab(*heroSiegeButton_, state == NavState::Village);
  MarkTab(*homeButton_, state == NavState::Home);
}

void MainHud::Serialize(Archive& ar) {
  ar("botNavMenuAnimator", botNavMenuAnimator_);
  ar("mapButton", mapButton_);
  ar("heroButton", heroButton_);
  ar("homeButton", homeButton_);
  ar("heroSiegeButton", heroSiegeButton_);
  ar("summonButton", summonButton_);
}

}  // namespace morvane::views
