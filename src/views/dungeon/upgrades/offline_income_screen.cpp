#include "views/dungeon/upgrades/offline_income_screen.h"

#include "foundation/text/number_format.h"
#include "foundation/text/time_format.h"
#include "rules/dungeon/active_delvehold.h"

namespace morvane::views {

void DungeonRewardScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  ShowIncome();
  Listen(takeButton_->Clicked, [this] { Close(false); });
  Listen(adButton_->OnAdResult, [this] { Close(true); });
}

// The player may leave once more before he answers.
void DungeonRewardScreen::Update() {
  const ActiveDelvehold* delvehold = ActiveDelvehold::Instance();
  const OfflineIncome* income = delvehold ? delvehold->AskedIncome() : nullptr;
  if (!income || income->reward == config.reward) return;
  config = *income;
  ShowIncome();
}

void DungeonRewardScreen::ShowIncome() {
  idleTimeText_->SetText(TimespanToShortFormattedString(config.idleTime, 2),
                         TimespanToShortFormattedString(config.maxIdleTime, 1));
  rewardText_->SetText(ToFormattedString(config.reward));
}

// Whatever took the screen away, the player gets what is his.
void DungeonRewardScreen::OnHide(bool lastTime) {
  ActiveDelvehold* delvehold = ActiveDelvehold::Instance();
  if (lastTime && delvehold) delvehold->GrantOfflineIncome(false);
}

void DungeonRewardScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("idleTimeText", idleTimeText_);
  ar("rewardText", rewardText_);
  ar("takeButton", takeButton_);
  ar("adButton", adButton_);
}

}  // namespace morvane::views
