#include "views/dungeon/upgrades/upgrade_building_screens.h"

#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "ui/screens/screen_controller.h"
#include "views/common/money/currencies.h"
#include "views/dungeon/dungeon_context.h"
#include "views/dungeon/openers.h"
#include "views/dungeon/scene/close_up.h"
#include "views/dungeon/upgrades/next_level.h"

namespace morvane::views {

static Dungeon& Here() { return DungeonContext::Instance()->ShownDungeon(); }

// ---- what both have

template <class Screen>
static void OpenUpgrade(TemplateRef<Screen> screen) {
  if (ActiveDelvehold::Instance()->IsFinished()) return;
  Menu().PopAllScreens();
  Menu().PushScreen(screen);
}

void OpenUpgradeWisp() { OpenUpgrade(DungeonScreens().upgradeWispScreen); }
void OpenUpgradeCrystal() { OpenUpgrade(DungeonScreens().upgradeCrystalScreen); }

void UpgradeBuildingScreen::OnShow(bool firstTime) {
  if (firstTime) {
    Listen(upgradeButton_->Clicked, [this] { Upgrade(); });
    Listen(upgradeButton_->DisabledClicked, [] { ShowNotEnough(LookOf(DungeonCurrencyType::MainCurrency)); });
    Listen(statsButton_->Clicked, [] { Open(ScreenLink::Statistics); });
    Listen(otherButton_->Clicked, [this] { Open(OtherScreen()); });
    progressBar_->SetValue(Building().GetGoal().progress);
  }
  LookAt(DungeonContext::Instance()->Scene()->Fountain().Object(), kCloseToFountain);
  Refresh();
}

void UpgradeBuildingScreen::OnHide(bool lastTime) {
  Building().ForceApply();
  if (lastTime) LookBack();
}

void UpgradeBuildingScreen::Update() {
  upgradeButton_->SetState(Building().CanUpgrade());
  const SessionFactors factors = Here().game.boosts.GetSessionFactors();
  const double boosts = factors.wisps * factors.conversion * Here().GetCashBoost();
  if (boosts != std::exchange(shownBoosts_, boosts)) ShowStats();
}

void UpgradeBuildingScreen::Refresh() {
  const Upgradable& building = Building();
  const Upgradable::Goal goal = building.GetGoal();
  const bool isMaxed = building.IsMaxed();
  levelText_->SetText(building.Level());
  nextMilestoneText_->SetText(goal.level);
  nextMilestoneText_->Object().SetActive(!isMaxed);
  milestoneReward_->SetActive(!isMaxed);
  const double factor = NextMultiplier();
  nextMultiplierText_->SetText(Decimal(factor));
  nextMultiplierText_->Object().SetActive(!isMaxed && factor > 1);
  isMaxLevelCheckmark_->SetActive(isMaxed);
  progressBar_->SetTargetValue(goal.progress);
  upgradeCostText_->SetText(ToFormattedString(building.GetCost(building.Level())));
  upgradeButton_->hold.SetTapHoldDelay(goal.tapsPerSecond);
  upgradeButton_->Object().SetActive(!isMaxed);
  ShowStats();
}

void UpgradeBuildingScreen::Upgrade() {
  if (!Building().TriggerUpgrade()) return;
  const bool isMilestone = Building().Milestones().IsMilestone(Building().Level());
  if (isMilestone) {
    progressBar_->ClearSlider();
    PlayMenuSound(multiplierReachedSfx_);
    SpawnFx(milestoneFx_, DungeonContext::Instance()->Scene()->Fountain().Object());
  }
  Refresh();
  if (isMilestone) upgradeButton_->hold.SetTapHoldDelay(0);  // a held button must not spend more than that
}

void UpgradeBuildingScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("levelText", levelText_);
  ar("nextMilestoneText", nextMilestoneText_);
  ar("nextMultiplierText", nextMultiplierText_);
  ar("upgradeCostText", upgradeCostText_);
  ar("progressBar", progressBar_);
  ar("isMaxLevelCheckmark", isMaxLevelCheckmark_);
  ar("milestoneReward", milestoneReward_);
  ar("upgradeButton", upgradeButton_);
  ar("statsButton", statsButton_);
  ar("otherButton", otherButton_);
  ar("multiplierReachedSfx", multiplierReachedSfx_);
  ar("milestoneFx", milestoneFx_);
}

// ---- the fountain

Fountain& UpgradeCrystalScreen::Building() const { return Here().fountain; }

void UpgradeCrystalScreen::ShowStats() {
  const Fountain& fountain = Building();
  conversionAmountPerMinute_->SetText(CrystalsWithNextLevel(fountain, Decimal));
  conversionSpeedInSeconds_->SetText(Decimal(fountain.GetConversionDuration()));
  conversionFactor_->SetText(Decimal(Here().GetCashBoost()));
}

void UpgradeCrystalScreen::Update() {
  UpgradeBuildingScreen::Update();
  currentCrystalStorage_->SetText(Decimal(Building().Crystals()));
}

void UpgradeCrystalScreen::Serialize(Archive& ar) {
  UpgradeBuildingScreen::Serialize(ar);
  ar("conversionFactor", conversionFactor_);
  ar("currentCrystalStorage", currentCrystalStorage_);
  ar("conversionAmountPerMinute", conversionAmountPerMinute_);
  ar("conversionSpeedInSeconds", conversionSpeedInSeconds_);
}

// ---- the wisps

Wisps& UpgradeWispScreen::Building() const { return Here().wisps; }

void UpgradeWispScreen::ShowStats() {
  const Wisps& wisps = Building();
  wispCapacity_->SetText(CrystalsWithNextLevel(wisps, ToFormattedString));
  wispCount_->SetText(wisps.GetTotalCount());
  wispSpeed_->SetText(Decimal(double{wisps.config.GetSpeedInSeconds(wisps.Level())}));
  nextWisp_->SetActive(!wisps.IsMaxed() && wisps.NextMilestoneHasNewWisp());
}

void UpgradeWispScreen::Serialize(Archive& ar) {
  UpgradeBuildingScreen::Serialize(ar);
  ar("wispCapacity", wispCapacity_);
  ar("wispCount", wispCount_);
  ar("wispSpeed", wispSpeed_);
  ar("nextWisp", nextWisp_);
}

}  // namespace morvane::views
