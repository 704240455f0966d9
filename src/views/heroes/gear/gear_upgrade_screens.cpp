#include "views/heroes/gear/gear_upgrade_screens.h"

#include "foundation/base/random.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/gear/gear_upgrades.h"
#include "ui/effects/effect_layer.h"
#include "ui/screens/screen_controller.h"
#include "views/common/money/currencies.h"
#include "views/heroes/openers.h"

namespace morvane::views {

void OpenGearUpgrade(GearRef item) { Menu().PushScreen(HeroScreens().gearUpgradeScreen, {std::move(item)}); }
void OpenGearRefine(GearRef item) { Menu().PushScreen(HeroScreens().gearRefineScreen, {std::move(item)}); }
void OpenGearRefineResult(GearRef item) { Menu().PushScreen(HeroScreens().gearRefineResultScreen, {std::move(item)}); }
void OpenGearEnchant(GearRef item) { Menu().PushScreen(HeroScreens().gearEnchantScreen, {std::move(item)}); }
void OpenGearEnchantResult(GearRef item) {
  Menu().PushScreen(HeroScreens().gearEnchantResultScreen, {std::move(item)});
}

// ---- what they have in common

void GearActionScreen::OnShow(bool firstTime) {
  if (firstTime) {
    Listen(actionButton_->Clicked, [this] { Act(); });
    Listen(actionButton_->DisabledClicked, [this] { SayWhatIsMissing(); });
  }
  gearHeader_->OnShow(config.gearData);
  gearCard_->OnHide();
  gearCard_->OnShow(config.gearData);
  UpdateInfo();
}

void GearActionScreen::OnHide(bool) { gearCard_->OnHide(); }

const GearRarityConfig& GearActionScreen::RarityConfig() const {
  static const GearRarityConfig none;
  const GearMainConfig& gear = Rules().gear.config;
  const GearItemConfig* type = gear.GetGearConfig(config.gearData->gearId);
  const GearRarityConfig* rarity = type ? gear.GetRarityConfig(type->rarity) : nullptr;
  return rarity ? *rarity : none;
}

void GearActionScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("gearHeader", gearHeader_);
  ar("gearCard", gearCard_);
  ar("actionButton", actionButton_);
  ar("actionSfx", actionSfx_);
}

// ---- levels

void GearUpgradeScreen::UpdateInfo() {
  const GearData& item = *config.gearData;
  const UpgradeResults result = CanUpgrade(Rules().gear, item);
  gearCard_->UpdateInfo(true);
  const bool canGrow = result == UpgradeResults::OK || result == UpgradeResults::FAIL_COSTS;
  gearStatsUi_->OnHide();
  costDisplay_->OnHide();
  if (canGrow) {
    gearStatsUi_->OnShow_LevelUp(item);
    costDisplay_->OnShow(RarityConfig().GetUpgradeCost(item.level));
  }
  costDisplay_->Object().Parent()->SetActive(canGrow);  // with the word before it
  maxLevelDisplayText_->SetText(RarityConfig().GetMaxLevel(item.isRefined));
  maxLevelCelebration_->SetActive(result == UpgradeResults::FAIL_MAX_LEVEL);
  maxLevelRefine_->SetActive(result == UpgradeResults::FAIL_MAX_LEVEL_REFINE);
  actionButton_->SetState(result == UpgradeResults::OK);
}

void GearUpgradeScreen::Act() {
  const UpgradeResults result = TriggerUpgradeGear(Rules().gear, *config.gearData);
  if (result == UpgradeResults::FAIL_MAX_LEVEL) FXLayerManager::Instance()->ShowPopup(gearMaxLevel_);
  if (result != UpgradeResults::OK) return;
  gearCard_->PlayLevelUpAnimation();
  PlayMenuSound(actionSfx_);
  UpdateInfo();
}

void GearUpgradeScreen::SayWhatIsMissing() {
  if (CanUpgrade(Rules().gear, *config.gearData) == UpgradeResults::FAIL_COSTS) {
    ShowNotEnough(RarityConfig().GetUpgradeCost(config.gearData->level));
  }
}

void GearUpgradeScreen::Serialize(Archive& ar) {
  GearActionScreen::Serialize(ar);
  ar("costDisplay", costDisplay_);
  ar("gearStatsUi", gearStatsUi_);
  ar("maxLevelDisplayText", maxLevelDisplayText_);
  ar("maxLevelCelebration", maxLevelCelebration_);
  ar("maxLevelRefine", maxLevelRefine_);
  ar("gearMaxLevel", gearMaxLevel_);
}

// ---- refinement

void GearRefineScreen::UpdateInfo() {
  gearStatsUi_->OnShow_Refine(*config.gearData);
  actionButton_->Text()->SetText(RarityConfig().refinementCost);
  actionButton_->SetState(CanRefine(Rules().gear, *config.gearData) == RefineResults::OK);
}

void GearRefineScreen::Act() {
  if (TriggerRefineGear(Rules().gear, *config.gearData) != RefineResults::OK) return;
  PlayMenuSound(actionSfx_);
  const GearRef item = config.gearData;
  Close();
  OpenGearRefineResult(item);
}

void GearRefineScreen::SayWhatIsMissing() {
  if (CanRefine(Rules().gear, *config.gearData) == RefineResults::FAIL_MISSING_GEMS) OfferGems();
}

void GearRefineScreen::Serialize(Archive& ar) {
  GearActionScreen::Serialize(ar);
  ar("gearStatsUi", gearStatsUi_);
}

// ---- enchantment

void GearEnchantScreen::UpdateInfo() {
  const bool isEnchanted = config.gearData->IsEnchanted();
  gearCard_->UpdateInfo(false);
  gearEnchantmentView_->OnShow(*config.gearData, true);
  enchantDesc_->SetActive(!isEnchanted);
  rerollDesc_->SetActive(isEnchanted);
  actionButton_->mustBeRead = isEnchanted;  // a quick second click would replace the enchantment unread
  actionButton_->Text()->SetText(RarityConfig().GetEnchantmentCost(isEnchanted));
  actionButton_->SetState(CanEnchant(Rules().gear, *config.gearData) == EnchantmentResults::OK);
}

void GearEnchantScreen::Act() {
  const EnchantmentResults result = TriggerEnchantGear(Rules().gear, *config.gearData, *Random::Instance());
  if (result != EnchantmentResults::OK) return;
  PlayMenuSound(actionSfx_);
  UpdateInfo();
  OpenGearEnchantResult(config.gearData);  // nothing happens when this is the result already
}

void GearEnchantScreen::SayWhatIsMissing() {
  if (CanEnchant(Rules().gear, *config.gearData) == EnchantmentResults::FAIL_MISSING_GEMS) OfferGems();
}

void GearEnchantScreen::Serialize(Archive& ar) {
  GearActionScreen::Serialize(ar);
  ar("gearEnchantmentView", gearEnchantmentView_);
  ar("enchantDesc", enchantDesc_);
  ar("rerollDesc", rerollDesc_);
}

}  // namespace morvane::views
