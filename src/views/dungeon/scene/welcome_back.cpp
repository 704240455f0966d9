#include "views/dungeon/scene/welcome_back.h"

#include "foundation/base/event_bus.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/back_button.h"
#include "ui/screens/screen_controller.h"
#include "views/common/money/currencies.h"
#include "views/dungeon/arrival.h"

namespace morvane::views {

void WelcomeBack::Awake() {
  Keep(GlobalEventBus::Instance()->Listen<ArrivedInDungeon>([this](const ArrivedInDungeon& arrival) {
    const auto* income = ActiveDelvehold::Instance()->HandleOfflineTime(arrival.mayAsk);
    if (!income) return NotifyAll(WelcomedBack{});
    Run(Ask(*income));
  }));
  Listen(Lifecycle::Instance()->Resumed, [this] {
    if (const auto* income = ActiveDelvehold::Instance()->OnResume(!CanStartTutorial())) Run(Ask(*income));
  });
}

// When the player has left in the middle of a purchase or a video, he sees that through first.
Routine WelcomeBack::Ask(ActiveDelvehold::OfflineIncome income) {
  while (BackButtonStack::Instance()->HasLayerAboveMenus()) co_await NextFrame();
  const OfflineIncomeConfig config{income.idleTime, income.maxIdleTime, income.reward};
  Menu().PushScreen(dungeonRewardScreen_, config, [](bool isDoubled) {
    ActiveDelvehold::Instance()->GrantOfflineIncome(isDoubled);
    FlyCash();
    NotifyAll(WelcomedBack{});
  });
}

}  // namespace morvane::views
