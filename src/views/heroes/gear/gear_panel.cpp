#include "views/heroes/gear/gear_panel.h"

#include "rules/dungeon/game_rules.h"
#include "rules/heroes/gear/gear_equip.h"
#include "ui/effects/effect_layer.h"
#include "views/heroes/openers.h"

namespace morvane::views {

// ---- one slot

void GearSlotView::OnShow(const HeroRef& hero) {
  hero_ = hero;
  slotClicked_ = emptySlot_->Clicked.Connect([this] { Open(); });
  cardClicked_ = gearCard_->Clicked.Connect([this](const GearRef&) { Open(); });
  UpdateView();
}

void GearSlotView::OnHide() {
  slotClicked_.End();
  cardClicked_.End();
  gearCard_->OnHide();
}

void GearSlotView::UpdateView() {
  const GearManager& gear = Rules().gear;
  const OwnedGear* item = gear.GetGear(*hero_, slot_);
  const bool hasBetter = HasAvailableItemForSlot(gear, slot_, *hero_);
  gearCard_->OnHide();
  gearCard_->Object().SetActive(item);
  emptySlot_->Object().SetActive(!item);
  if (item) {
    gearCard_->OverrideInterfaceId("equipped");
    gearCard_->OnShow(item->data);
  } else {
    emptySlot_->element.OverrideInterfaceId(hasBetter ? "unequipped_available" : "unequipped");
  }
  highlight_->SetActive(hasBetter);
}

void GearSlotView::Open() const {
  const GearManager& gear = Rules().gear;
  const OwnedGear* item = gear.GetGear(*hero_, slot_);
  if (!item) return OpenGearSwap(slot_, hero_);
  OpenGearDetail({.item = item->data, .owner = hero_, .all = gear.GetGear(*hero_)});
}

void GearSlotView::Serialize(Archive& ar) {
  ar("slot", slot_);
  ar("emptySlot", emptySlot_);
  ar("gearCard", gearCard_);
  ar("highlight", highlight_);
}

// ---- all of them

void ManageHeroGear::OnShow(HeroRef hero) {
  hero_ = std::move(hero);
  unequipClicked_ = unequipAll_->Clicked.Connect([this] {
    if (UnEquipAll(Rules().gear, *hero_)) PlayMenuSound(equipSfx_);
    UpdateView();
  });
  equipClicked_ = autoEquip_->Clicked.Connect([this] {
    if (AutoEquip(Rules().gear, *hero_)) PlayMenuSound(equipSfx_);
    UpdateView();
  });
  refusedClicked_ =
      autoEquip_->DisabledClicked.Connect([this] { FXLayerManager::Instance()->ShowPopup(nothingBetterNotice_); });
  for (const Part<GearSlotView>& slot : slots_) slot->OnShow(hero_);
  UpdateView();
}

void ManageHeroGear::OnHide() {
  unequipClicked_.End();
  equipClicked_.End();
  refusedClicked_.End();
  for (const Part<GearSlotView>& slot : slots_) slot->OnHide();
}

bool ManageHeroGear::HasAvailableItemForAnySlot() const {
  return hero_ && rules::HasAvailableItemForAnySlot(Rules().gear, *hero_);
}

bool ManageHeroGear::HasAnyGearEquipped() const { return hero_ && !Rules().gear.GetGear(*hero_).empty(); }

void ManageHeroGear::UpdateView() {
  for (const Part<GearSlotView>& slot : slots_) slot->UpdateView();
  const bool hasBetter = HasAvailableItemForAnySlot();
  autoEquipHighlight_->SetActive(hasBetter);
  autoEquip_->SetState(hasBetter);
  unequipAll_->SetState(!hero_->gear.empty());
}

void ManageHeroGear::Serialize(Archive& ar) {
  ar("slots", slots_);
  ar("unequipAll", unequipAll_);
  ar("autoEquip", autoEquip_);
  ar("autoEquipHighlight", autoEquipHighlight_);
  ar("nothingBetterNotice", nothingBetterNotice_);
  ar("equipSfx", equipSfx_);
}

}  // namespace morvane::views
