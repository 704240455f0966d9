#include "views/modes/village/hunt/selection_screen.h"

#include "engine/widgets/scroll_view.h"
#include "views/battle/launcher.h"

namespace morvane::views {

void VillageSiegeHuntSelectionScreen::OnShow(bool firstTime) {
  if (!config.modeConfig) return;
  staminaRefillBtn_->Text()->SetText(VillageHunt(Rules()).stamina.RefillGemCost());
  if (!firstTime) return;
  const HuntMode hunt = Hunt();
  headerText_->SetText(hunt.config.title.LocalizedText());
  ShowPrey(*prey_, hunt.config);
  levelHeaderText_->SetText(hunt.CurrentLevel(), hunt.config.maxLevel);
  staminaCostText_->SetText(hunt.config.staminaCost);
  Listen(battleBtn_->Clicked, [this] {
    if (!Hunt().IsActive()) return Close();  // midnight has passed, and the page below tells when it opens again
    Hunt().CanPay() ? TriggerBattle() : staminaDisplay_->OfferRefill();
  });
  Listen(staminaRefillBtn_->Clicked, [this] { staminaDisplay_->OfferRefill(); });
  AddLevelButtons();
  Select(hunt.LastSelectedLevelIdx());
  Run(ScrollToNextLevel());
}

void VillageSiegeHuntSelectionScreen::OnHide(bool lastTime) {
  if (lastTime) multiWaveDisplay_->OnHide();
}

// ---- levels

void VillageSiegeHuntSelectionScreen::AddLevelButtons() {
  const int32_t won = Hunt().CurrentLevel();
  for (int32_t index = 0; index < config.modeConfig->maxLevel; ++index) {
    const auto look = index < won ? wonLevelTemplate_ : index == won ? nextLevelTemplate_ : lockedLevelTemplate_;
    ToggleButton& level = levelButtons_.Add(look, *levelContainer_);
    level.Button().Text()->SetText(index + 1);
    level.Button().element.OverrideInterfaceId("hunt_level_" + std::to_string(index + 1));
    Listen(level.Toggled, [this, index](bool) { Select(index); });
  }
}

Routine VillageSiegeHuntSelectionScreen::ScrollToNextLevel() {
  co_await NextFrame();  // the places are known by then
  const auto next = static_cast<size_t>(Hunt().CurrentLevel());
  ScrollView* view = levelScroll_->Object().Get<ScrollView>();
  if (!view || next >= levelButtons_.All().size()) co_return;
  const Widget& button = *levelButtons_.All()[next]->Object().Get<Widget>();
  view->ScrollTo(view->Position() + button.Area().y - levelScroll_->Area().y);
}

void VillageSiegeHuntSelectionScreen::Select(int32_t index) {
  const HuntMode hunt = Hunt();
  selectedLevelIndex_ = index;
  for (int32_t i = 0; const Ref<ToggleButton>& level : levelButtons_.All()) level->SetState(i++ == index);
  const bool isOpen = hunt.IsLevelOpen(index);
  battleBtn_->SetState(isOpen);
  costContainer_->SetActive(isOpen);
  previousRequiredText_->SetActive(!isOpen);
  battleRewards_.Show(rewardTemplate_, *rewardContainer_, hunt.GetReward(index));
  multiWaveDisplay_->OnHide();
  multiWaveDisplay_->OnShow(hunt.GetWaves(index));
}

// ---- the battle

void VillageSiegeHuntSelectionScreen::TriggerBattle() {
  const HuntMode hunt = Hunt();
  const BattleRef battle = hunt.PrepareBattle(selectedLevelIndex_);
  if (!battle) return;
  DungeonReturnConfig back = WayBack(DungeonReturnConfig::ReturnType::VillageHunt);
  back.huntId = hunt.config.id;
  StartBattle(MakeBattle(&BattleContextScreenConfigs::huntBattles, hunt.config.battleScene, battle), std::move(back));
}

void VillageSiegeHuntSelectionScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("headerText", headerText_);
  ar("levelHeaderText", levelHeaderText_);
  ar("prey", prey_);
  ar("staminaDisplay", staminaDisplay_);
  ar("multiWaveDisplay", multiWaveDisplay_);
  ar("previousRequiredText", previousRequiredText_);
  ar("costContainer", costContainer_);
  ar("rewardContainer", rewardContainer_);
  ar("levelContainer", levelContainer_);
  ar("levelScroll", levelScroll_);
  ar("battleBtn", battleBtn_);
  ar("staminaRefillBtn", staminaRefillBtn_);
  ar("staminaCostText", staminaCostText_);
  ar("wonLevelTemplate", wonLevelTemplate_);
  ar("nextLevelTemplate", nextLevelTemplate_);
  ar("lockedLevelTemplate", lockedLevelTemplate_);
  ar("rewardTemplate", rewardTemplate_);
}

}  // namespace morvane::views
