#include "views/dungeon/scene/welcome_back.h"

#include "foundation/base/event_bus.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/screen_controller.h"
#include "views/common/money/currencies.h"
#include "views/dungeon/arrival.h"

namespace morvane::views {

void WelcomeBack::Awake() {
  Keep(GlobalEventBus::Instance()->Listen<ArrivedInDungeon>([this](const ArrivedInDungeon& arrival) {
    const auto* income = ActiveDelvehold::Instance()->HandleOfflineTime(arrival.mayAsk);
    income ? Ask(*income) : NotifyAll(WelcomedBack{});
  }));
  Listen(Lifecycle::Instance()->Resumed, [this] {
    if (const auto* income = ActiveDelvehold::Instance()->OnResume(!CanStartTutorial())) Ask(*income);
  });
}

void WelcomeBack::Ask(const ActiveDelvehold::OfflineIncome& income) const {
  const OfflineIncomeConfig config{income.idleTime, income.maxIdleTime, income.reward};
  Menu().PushScreen(dungeonRewardScreen_, config, [](bool isDoubled) {
    ActiveDelvehold::Instance()->GrantOfflineIncome(isDoubled);
    FlyCash();
    NotifyAll(WelcomedBack{});
  });
}

}  // namespace morvane::views
