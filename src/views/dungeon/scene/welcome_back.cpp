#include "views/dungeon/scene/welcome_back.h"

#include "foundation/base/event_bus.h"
#include "rules/dungeon/active_delvehold.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/back_button.h"
#include "ui/screens/screen_controller.h"
#include "views/common/money/currencies.h"
#include "views/dungeon/arrival.h"

namespace morvane::views {

void WelcomeBack::Awake() {
  Keep(GlobalEventBus::Instance()->Listen<ArrivedInDungeon>([this](const ArrivedInDungeon& arrival) {
    if (!ActiveDelvehold::Instance()->HandleOfflineTime(arrival.mayAsk)) return NotifyAll(WelcomedBack{});
    Run(Ask());
  }));
  Listen(Lifecycle::Instance()->Resumed, [this] {
    if (ActiveDelvehold::Instance()->OnResume(!CanStartTutorial())) Run(Ask());
  });
}

// When the player has left in the middle of a purchase or a video, he sees that through first.
Routine WelcomeBack::Ask() {
  while (BackButtonStack::Instance()->HasLayerAboveMenus()) co_await NextFrame();
  const OfflineIncome* income = ActiveDelvehold::Instance()->AskedIncome();
  if (!income) co_return;  // meanwhile another game has taken the place of this one
  Menu().PushScreen(dungeonRewardScreen_, *income, [](bool isDoubled) {
    ActiveDelvehold::Instance()->GrantOfflineIncome(isDoubled);
    FlyCash();
    NotifyAll(WelcomedBack{});
  });
}

}  // namespace morvane::views
