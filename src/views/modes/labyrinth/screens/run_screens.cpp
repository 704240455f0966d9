#include "views/modes/labyrinth/screens/run_screens.h"

#include "ui/effects/effect_layer.h"
#include "ui/effects/floating_ui.h"
#include "views/common/money/currencies.h"
#include "views/modes/labyrinth/floor/labyrinth_manager.h"
#include "views/modes/labyrinth/labyrinth_context.h"

namespace morvane::views {

void LabyrinthRewardRow::Show(const RewardsContainer& rewards) {
  const auto add = [this](const auto& amounts) {
    for (const auto& amount : amounts) Templates::Instance()->Copy(rewardPrefab_, Object()).Show(amount);
  };
  add(rewards.itemRewards);
  add(rewards.currencyRewards);
  add(rewards.hardCurrencyRewards);
}

// ---- before a battle

void LabyrinthBattlePrepareScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  Listen(battleBtn_->Clicked, [this] { Close(true); });
  headerText_->SetText(config.name);
  multiWaveDisplay_->OnShow(config.remainingWaves, &config.heroState);
  multiWaveDisplay_->Object().SetActive(!config.remainingWaves.empty());
  nobodyLeft_->SetActive(config.remainingWaves.empty());
  const bool canFight = !config.haveAllFallen || config.remainingWaves.empty();
  allFallen_->SetActive(!canFight);
  battleBtn_->SetState(canFight);
  rewards_->Show(config.rewards);
  battleBtn_->Object().SetActive(CanEnter(config.way));
  wayHint_->Show(config.way);
}

void LabyrinthBattlePrepareScreen::OnHide(bool lastTime) {
  if (lastTime) multiWaveDisplay_->OnHide();
}

void LabyrinthBattlePrepareScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("headerText", headerText_);
  ar("multiWaveDisplay", multiWaveDisplay_);
  ar("nobodyLeft", nobodyLeft_);
  ar("allFallen", allFallen_);
  ar("rewards", rewards_);
  ar("battleBtn", battleBtn_);
  ar("wayHint", wayHint_);
}

// ---- the chest

void LabyrinthChestPreviewScreen::OnShow(bool firstTime) {
  if (firstTime) rewards_->Show(config.rewards);
}

void LabyrinthChestPreviewScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("rewards", rewards_);
}

// ---- the whole floor

void LabyrinthOverviewScreen::OnShow(bool) {
  const LabyrinthManager& floor = *LabyrinthManager::Instance();
  const LabyrinthNode* start = floor.GetNode(LabyrinthNodeType::FloorStart);
  const LabyrinthNode* boss = floor.GetNode(LabyrinthNodeType::BattleBoss);
  LabyrinthContext::Instance()->SetOverviewCamera();
  FloatingUiManager::Instance()->Object().SetActive(false);  // from so far away its labels cannot be read
  if (start && boss) floor.LookAt((start->Position() + boss->Position()) / 2.f);
}

void LabyrinthOverviewScreen::OnHide(bool lastTime) {
  if (!lastTime) return;
  const LabyrinthManager& floor = *LabyrinthManager::Instance();
  LabyrinthContext::Instance()->SetDefaultCamera();
  FloatingUiManager::Instance()->Object().SetActive(true);
  floor.LookAt(floor.Player().Object().place.position);
}

// ---- the spy glass

void LabyrinthSpyGlassScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  Listen(useButton_->Clicked, [this] { Close(true); });
  Listen(useButton_->DisabledClicked, [this] { ExplainRefusal(); });
  useButton_->SetState(config.spyGlassCount > 0 && !config.usedSpyGlass);
  spyGlassCountText_->SetText(config.spyGlassCount);
}

void LabyrinthSpyGlassScreen::ExplainRefusal() const {
  if (!config.usedSpyGlass) return ShowNotEnough(LookOf(InventoryItemType::SpyGlass));
  FXLayerManager::Instance()->ShowPopup(noFogLeft_);
}

void LabyrinthSpyGlassScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("useButton", useButton_);
  ar("spyGlassCountText", spyGlassCountText_);
  ar("noFogLeft", noFogLeft_);
}

// ---- a run whose time is over

void LabyrinthExpeditionResetScreen::OnShow(bool) {
  progressText_->SetText(PercentText(config.progressPercent));
  progressBarText_->SetText(PercentText(config.progressPercent));
  progressBar_->SetValue(config.progressPercent);
  treasureOpen_->SetActive(config.progressPercent >= 1);
  treasureClosed_->SetActive(config.progressPercent < 1);
}

void LabyrinthExpeditionResetScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("progressText", progressText_);
  ar("progressBarText", progressBarText_);
  ar("progressBar", progressBar_);
  ar("treasureClosed", treasureClosed_);
  ar("treasureOpen", treasureOpen_);
}

}  // namespace morvane::views
