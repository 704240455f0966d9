#include "views/dungeon/upgrades/upgrade_area_screen.h"

#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "rules/dungeon/progress/battle_count.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/screen_controller.h"
#include "views/battle/launcher.h"
#include "views/common/money/currencies.h"
#include "views/common/screen_links.h"
#include "views/dungeon/dungeon_context.h"
#include "views/dungeon/openers.h"
#include "views/dungeon/scene/close_up.h"
#include "views/dungeon/upgrades/next_level.h"

namespace morvane::views {

static std::string Number(double value) { return ToFormattedString(value, true, true); }

// ---- opening, leafing, closing

void OpenUpgradeArea(const LinkRequest& request) {
  const DungeonArea* area = DungeonContext::Instance()->ShownDungeon().FindArea(request.id);
  if (ActiveDelvehold::Instance()->IsFinished() || !area || !area->IsUnlocked()) return;
  Menu().PopAllScreens();
  Menu().PushScreen(DungeonScreens().upgradeAreaScreen, {.areaId = request.id}, request.closed);
}

void UpgradeAreaScreen::OnShow(bool firstTime) {
  if (firstTime) {
    Listen(upgradeButton_->Clicked, [this] { Upgrade(); });
    Listen(upgradeButton_->DisabledClicked, [] { ShowNotEnough(LookOf(DungeonCurrencyType::MainCurrency)); });
    Listen(fightButton_->Clicked, [this] { Fight(); });
    Listen(nextArea_->Clicked, [this] { ShowArea(area_->index + 1); });
    Listen(prevArea_->Clicked, [this] { ShowArea(area_->index - 1); });
    Listen(statsButton_->Clicked, [] { Open(ScreenLink::Statistics); });
  }
  ShowArea(DungeonContext::Instance()->ShownDungeon().FindArea(config.areaId)->index);
}

void UpgradeAreaScreen::OnHide(bool lastTime) {
  area_->ForceApply();
  if (lastTime) LookBack();
}

DungeonArea* UpgradeAreaScreen::Neighbour(int32_t step) const {
  std::deque<DungeonArea>& areas = area_->dungeon.areas;
  const int32_t index = area_->index + step;
  if (index < 0 || index >= static_cast<int32_t>(areas.size())) return nullptr;
  DungeonArea& area = areas[static_cast<size_t>(index)];
  return area.IsUnlocked() ? &area : nullptr;
}

void UpgradeAreaScreen::ShowArea(int32_t index) {
  if (area_) area_->ForceApply();
  DungeonContext& context = *DungeonContext::Instance();
  area_ = &context.ShownDungeon().areas.at(static_cast<size_t>(index));
  config.areaId = area_->Id();
  nextArea_->Object().SetActive(Neighbour(1));
  prevArea_->Object().SetActive(Neighbour(-1));
  progressBar_->SetValue(area_->GetGoal().progress);
  Refresh();
  if (const AreaInstance* view = context.Scene()->GetArea(area_->Id())) LookAt(view->Object(), kCloseToArea);
}

// ---- what it shows

void UpgradeAreaScreen::Update() {
  upgradeButton_->SetState(area_->CanUpgrade());
  fightButton_->SetState(area_->HasFight());
  ShowIncome();
}

// A boost may begin or end at any moment.
void UpgradeAreaScreen::ShowIncome() {
  const double income = CrystalsPerMinute(*area_, area_->Level()), interval = area_->GetIntervalInSeconds();
  if (income == shownIncome_ && interval == shownInterval_) return;
  shownIncome_ = income;
  shownInterval_ = interval;
  incomeText_->SetText(CrystalsWithNextLevel(*area_, Number));
  timeText_->SetText(Decimal(interval));
}

void UpgradeAreaScreen::Refresh() {
  headerText_->SetText(area_->Name());
  shownIncome_ = -1;
  ShowIncome();
  costText_->SetText(Number(area_->GetCost(area_->Level())));
  const Upgradable::Goal goal = area_->GetGoal();
  progressBar_->SetTargetValue(goal.progress);
  upgradeButton_->hold.SetTapHoldDelay(goal.tapsPerSecond);
  const bool hasBattles = area_->Stage() != area_->config.GetMaximumStages();
  upgradeButton_->Object().SetActive(!area_->IsMaxed());
  fightButton_->Object().SetActive(hasBattles);
  if (efficiencyCard_) efficiencyCard_->SetActive(!area_->IsMaxed() || hasBattles);  // nothing is left to hurry for
  upgradeUIController_.Show(*area_);
  battleUiController_.Show(*area_);
}

void UpgradeAreaScreen::UpgradePanel::Show(const DungeonArea& area) {
  const bool isOpen = area.Level() > 0;
  levelText->SetText(area.Level());
  nextMilestoneText->SetText(area.GetGoal().level);
  clearFirstStage->SetActive(!isOpen);
  nextMilestoneText->Object().SetActive(!area.IsMaxed());
  desc->SetActive(isOpen && !area.IsMaxed());
  checkmark->SetActive(area.IsMaxed());
  nextMultiplierText->Object().SetActive(area.GetNextIncomeMultiplier() > 1);
  nextMultiplierText->SetText(Decimal(area.GetNextIncomeMultiplier()));
}

void UpgradeAreaScreen::BattlePanel::Show(const DungeonArea& area) {
  const BattleCount battles = CountBattles(area);
  const bool isDone = battles.won == battles.all;
  const bool hasFight = !isDone && area.HasFight();
  const bool opensArea = area.BattleLevel() < 0;
  battleMilestoneText->SetText(battles.won, battles.all);
  checkmark->SetActive(isDone);
  levelRequirement->Object().SetActive(!isDone && !hasFight);
  levelRequirement->SetText(area.NextBattle());
  rewardIcons->SetActive(hasFight);
  const double factor = opensArea ? 1 : area.GetNextBattleMultiplier();
  multiplier->SetActive(factor > 1);
  nextMultiplierText->SetText(Decimal(factor));
  key->SetActive(!opensArea && area.NextBattleHasKey());
  map->SetActive(!opensArea && area.NextBattleHasMapPiece());
  unlockArea->SetActive(opensArea);
}

// ---- what it does

void UpgradeAreaScreen::Upgrade() {
  if (!area_->TriggerUpgrade()) return;
  const bool isMilestone = area_->Milestones().IsMilestone(area_->Level());
  if (isMilestone) {
    progressBar_->ClearSlider();
    PlayMenuSound(multiplierReachedSfx_);
    if (const AreaInstance* view = DungeonContext::Instance()->Scene()->GetArea(area_->Id())) {
      SpawnFx(milestoneFx_, view->Object());
    }
  }
  Refresh();
  if (isMilestone) upgradeButton_->hold.SetTapHoldDelay(0);  // a held button must not spend more than that
}

void UpgradeAreaScreen::Fight() {
  BattleInfoConfig preview{.encounterName = area_->Name() + " - " + area_->StageName(),
                           .waves = area_->GetMilestoneWaves(area_->NextBattle())};
  Controller().PushScreen(battleInfoScreen_, std::move(preview), [&area = *area_](BattleInfoResult result) {
    if (result == BattleInfoResult::Attack) StartMilestoneFight(area);
  });
}

// ---- content

void UpgradeAreaScreen::UpgradePanel::Serialize(Archive& ar) {
  ar("desc", desc);
  ar("clearFirstStage", clearFirstStage);
  ar("checkmark", checkmark);
  ar("levelText", levelText);
  ar("nextMilestoneText", nextMilestoneText);
  ar("nextMultiplierText", nextMultiplierText);
}

void UpgradeAreaScreen::BattlePanel::Serialize(Archive& ar) {
  ar("battleMilestoneText", battleMilestoneText);
  ar("levelRequirement", levelRequirement);
  ar("nextMultiplierText", nextMultiplierText);
  ar("rewardIcons", rewardIcons);
  ar("checkmark", checkmark);
  ar("multiplier", multiplier);
  ar("key", key);
  ar("map", map);
  ar("unlockArea", unlockArea);
}

void UpgradeAreaScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("headerText", headerText_);
  ar("incomeText", incomeText_);
  ar("timeText", timeText_);
  ar("costText", costText_);
  ar("progressBar", progressBar_);
  ar.Optional("efficiencyCard", efficiencyCard_);
  ar("upgradeUIController", upgradeUIController_);
  ar("battleUiController", battleUiController_);
  ar("upgradeButton", upgradeButton_);
  ar("fightButton", fightButton_);
  ar("nextArea", nextArea_);
  ar("prevArea", prevArea_);
  ar("statsButton", statsButton_);
  ar("multiplierReachedSfx", multiplierReachedSfx_);
  ar("milestoneFx", milestoneFx_);
  ar("battleInfoScreen", battleInfoScreen_);
}

}  // namespace morvane::views
