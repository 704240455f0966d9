/*
 * Draws one item of gear on a pooled card. OnShow keeps the item and lets UpdateInfo fill the
 * picture, level, power, frame and pips from the gear tables, and callers run UpdateInfo again
 * when the item has changed. Clicks on the button are passed on through the card's own signal,
 * along with the item held at that moment.
 */
#include "views/common/cards/gear_card.h"

#include "engine/animation/animator.h"
#include "foundation/base/log.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/roster/hero_manager.h"
#include "ui/controls/localizable_text.h"

namespace morvane::views {

static const Logger kLog("GearCard");

void GearCard::OnShow(GearRef item) {
  if (!item) return kLog.Error("GearData is null!");
  gearData_ = std::move(item);
  SetTopBanner(TopBannerMode::LevelMode);
  UpdateInfo(false);
  button_->takesDoubleClicks = false;  // lists choose by one click, and take back by another
  click_ = button_->Clicked.Connect([this] { Clicked(gearData_); });
}

// A card that is only looked at must not sink, click or brighten.
void GearCard::Update() {
  Poolable::Update();
  // Asked every frame, so a listener may connect before or after OnShow.
  button_->interactable = !Clicked.Empty();
}

void GearCard::OnHide() {
  gearData_ = nullptr;
  click_.End();
}

// The picture that says who can wear it; none for what fits everybody.
static PictureRef RestrictionIcon(const GearMainConfig& gear, const GearItemConfig& type) {
  switch (GetRestrictionType(type.slot)) {
    case GearRestrictionType::None: break;
    case GearRestrictionType::Weight: {
      const GearWeightTypeConfig* weight = gear.GetGearWeightTypeConfig(type.weightRestriction);
      return weight ? weight->icon : PictureRef();
    }
    case GearRestrictionType::Class: {
      const HeroClassTypeConfig* heroClass = Rules().heroes.tables.GetConfig(type.classRestriction);
      return heroClass ? heroClass->icon : PictureRef();
    }
  }
  return {};
}

void GearCard::UpdateInfo(bool easing) {
  if (!gearData_) return;
  const GearMainConfig& gear = Rules().gear.config;
  const GearItemConfig* type = gear.GetGearConfig(gearData_->gearId);
  const GearRarityConfig* rarity = type ? gear.GetRarityConfig(type->rarity) : nullptr;
  // One check for both gaps: an unknown item leaves no rarity either, so type cannot be null
  // below.
  if (!rarity) return;
  gearImage_->sprite = type->sprite;
  std::string level = std::to_string(gearData_->level);
  // Level 12 of 40 reads 12/40, with the part from the slash on set smaller.
  if (showMaxLevel_) level += "<size=-4>/" + std::to_string(rarity->GetMaxLevel(gearData_->isRefined)) + "</size>";
  levelText_->SetText(level);
  powerLevelText_->SetValue(gear.GetPowerLevel(*gearData_), easing);

  restrictedIcon_->sprite = RestrictionIcon(gear, *type);
  frame_->sprite = gearData_->isRefined ? refinedFrame_ : plainFrame_;
  frame_->color = rarity->color;
  enchantedMark_->SetActive(gearData_->IsEnchanted());
  // The number of the rarity is the number of lit pips: at 3, pips 0 to 2 are on and the rest off.
  for (size_t i = 0; i < pips_.size(); ++i) pips_[i]->SetActive(i < static_cast<size_t>(type->rarity));
}

void GearCard::SetTopBanner(TopBannerMode mode) {
  levelBanner_->SetActive(mode == TopBannerMode::LevelMode);
  stockBanner_->SetActive(mode == TopBannerMode::StockMode);
}

// Writes the text alone; the banner shows it after SetTopBanner with StockMode, which must follow
// OnShow, as that returns to LevelMode.
void GearCard::SetStock(int32_t current, int32_t stock) { stockText_->SetText(current, stock); }
void GearCard::SetSelected(bool selected) { selectedOverlay_->SetActive(selected); }
void GearCard::SetLocked(bool locked) { lockedOverlay_->SetActive(locked); }

// May be called before OnShow: the flag is kept, and UpdateInfo does nothing while there is no
// item.
void GearCard::ShowMaxLevel(bool show) {
  showMaxLevel_ = show;
  UpdateInfo(false);
}

void GearCard::PlayLevelUpAnimation() { Object().Get<Animator>()->Play("GearCard_LevelUp"); }

void GearCard::OnPooledInit() {
  // OnShow leaves these two overlays alone, so the marks of a former use have to go here.
  SetSelected(false);
  SetLocked(false);
}

void GearCard::Serialize(Archive& ar) {
  ar("button", button_);
  ar("gearImage", gearImage_);
  ar("frame", frame_);
  ar("plainFrame", plainFrame_);
  ar("refinedFrame", refinedFrame_);
  ar("restrictedIcon", restrictedIcon_);
  ar("enchantedMark", enchantedMark_);
  ar("pips", pips_);
  ar("powerLevelText", powerLevelText_);
  ar("levelBanner", levelBanner_);
  ar("levelText", levelText_);
  ar("stockBanner", stockBanner_);
  ar("stockText", stockText_);
  ar("selectedOverlay", selectedOverlay_);
  ar("lockedOverlay", lockedOverlay_);
  ar("showMaxLevel", showMaxLevel_);
}

}  // namespace morvane::views
