#include "views/heroes/gear/gear_swap_screen.h"

#include "foundation/ports.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/gear/gear_equip.h"
#include "rules/heroes/gear/gear_filter.h"
#include "ui/screens/screen_controller.h"
#include "views/heroes/openers.h"

namespace morvane::views {

static std::string EntryId(size_t index) { return "swapView_entry_" + std::to_string(index); }

void OpenGearSwap(GearSlotType slot, HeroRef hero) {
  Menu().PushScreen(HeroScreens().gearSwapScreen, {std::move(hero), slot});
}

// ---- a candidate

void GearSwapViewEntry::OnShow(const GearRef& item, size_t index, const GearRef& worn) {
  gearData_ = item;
  const GearItemConfig* type = Rules().gear.config.GetGearConfig(item->gearId);
  if (type) gearNameText_->SetText(type->gearName.LocalizedText());
  gearCard_->OnShow(item);
  gearStatsUi_->OnShow(item);
  if (worn) gearStatsUi_->ShowCompare(*worn);
  gearOwnerView_->OnShow(*item);
  button_->element.OverrideInterfaceId(EntryId(index));
  click_ = button_->Clicked.Connect([this] { Clicked(gearData_); });
  cardClick_ = gearCard_->Clicked.Connect([this](const GearRef&) { Clicked(gearData_); });
  infoClick_ = infoButton_->Clicked.Connect([this] { OpenGearDetail({.item = gearData_}); });
}

void GearSwapViewEntry::OnHide() {
  gearCard_->OnHide();
  gearStatsUi_->OnHide();
  click_.End();
  cardClick_.End();
  infoClick_.End();
}

void GearSwapViewEntry::Serialize(Archive& ar) {
  ar("selectedOverlay", selectedOverlay_);
  ar("button", button_);
  ar("infoButton", infoButton_);
  ar("gearNameText", gearNameText_);
  ar("gearCard", gearCard_);
  ar("gearStatsUi", gearStatsUi_);
  ar("gearOwnerView", gearOwnerView_);
}

// ---- one of the two that are compared

void GearSwapSide::OnShow(const GearRef& item) {
  gearCard_->OnHide();
  gearStatsUi_->OnHide();
  view_->SetActive(item != nullptr);
  hint_->SetActive(!item);
  if (gearOwnerView_) gearOwnerView_->Object().SetActive(item != nullptr);
  if (!item) return;
  gearHeader_->OnShow(item);
  gearCard_->OnShow(item);
  gearStatsUi_->OnShow(item);
  if (gearOwnerView_) gearOwnerView_->OnShow(*item);
}

void GearSwapSide::Serialize(Archive& ar) {
  ar("view", view_);
  ar("hint", hint_);
  ar("gearHeader", gearHeader_);
  ar("gearCard", gearCard_);
  ar("gearStatsUi", gearStatsUi_);
  ar.Optional("gearOwnerView", gearOwnerView_);
}

// ---- the screen

GearRef GearSwapScreen::Worn() const {
  const OwnedGear* worn = Rules().gear.GetGear(*config.heroData, config.slotType);
  return worn ? worn->data : nullptr;
}

void GearSwapScreen::OnShow(bool firstTime) {
  if (firstTime) {
    Listen(equip_->Clicked, [this] { EquipSelected(); });
    Listen(unequip_->Clicked, [this] { TakeOff(); });
  }
  if (selected_ && !Rules().gear.Find(selected_->instanceId)) selected_ = nullptr;  // dismantled meanwhile
  UpdateList();
  UpdateSides();
}

void GearSwapScreen::UpdateSides() {
  const GearRef worn = Worn();
  left_->OnShow(worn);
  right_->OnShow(selected_);
  if (selected_ && worn) right_->Stats().ShowCompare(*worn);
  equip_->SetState(selected_ != nullptr);
  unequip_->SetState(worn != nullptr);
}

void GearSwapScreen::UpdateList() {
  const GearManager& gear = Rules().gear;
  const HeroConfig* type = Rules().heroes.GetType(*config.heroData);
  if (!type) return;
  GearFilter filter(gear);
  filter.FilterByGearRestrictions(config.slotType, *type);
  const GearRef worn = Worn();
  if (worn) filter.Exclude(worn->instanceId);
  candidates_ = filter.OrderByPower().Get();
  noGear_->SetActive(candidates_.empty());
  gearEntries_.Show(gearEntryPrefab_, *gearContainer_, candidates_.size(),
                    [this, worn](GearSwapViewEntry& entry, size_t index) {
                      entry.OnShow(candidates_[index], index, worn);
                      entry.SetSelected(IsSelected(candidates_[index]));
                      return entry.Clicked.Connect([this](const GearRef& item) { Select(GearRef(item)); });
                    });
  gearEntries_.NameCards(EntryId);
}

void GearSwapScreen::Select(const GearRef& item) {
  selected_ = item;
  gearEntries_.Each(
      [this](GearSwapViewEntry& entry, size_t index) { entry.SetSelected(IsSelected(candidates_[index])); });
  UpdateSides();
}

void GearSwapScreen::EquipSelected() {
  if (!selected_) return;
  if (!Equip(Rules().gear, *config.heroData, config.slotType, selected_->instanceId)) return;
  TrackEvent("gearEquip");
  PlayMenuSound(equipSfx_);
  selected_ = nullptr;
  UpdateList();
  UpdateSides();
}

void GearSwapScreen::TakeOff() {
  if (!UnEquip(Rules().gear, *config.heroData, config.slotType)) return;
  UpdateList();
  UpdateSides();
}

void GearSwapScreen::OnHide(bool lastTime) {
  if (lastTime) gearEntries_.Clear();
}

void GearSwapScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("equip", equip_);
  ar("unequip", unequip_);
  ar("left", left_);
  ar("right", right_);
  ar("gearEntryPrefab", gearEntryPrefab_);
  ar("gearContainer", gearContainer_);
  ar("noGear", noGear_);
  ar("equipSfx", equipSfx_);
}

}  // namespace morvane::views
