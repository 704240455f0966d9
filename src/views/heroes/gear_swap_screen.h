#pragma once
// One slot of a hero: what he wears there, and what he could wear instead.
#include "ui/button.h"
#include "ui/screen.h"
#include "ui/sounds.h"
#include "views/common/gear_card.h"
#include "views/heroes/gear_widgets.h"

namespace morvane::views {

// One of the candidates. A tap on its card shows it alone.
class GearSwapViewEntry final : public Component {
 public:
  Signal<GearSwapViewEntry&, const GearRef&> Clicked;
  Signal<const GearRef&> GearIconClicked;

  void OnShow(const GearRef& item, size_t index);
  void SetSelected(bool selected) { selectedOverlay_->SetActive(selected); }
  const GearRef& Item() const { return gearData_; }
  void Serialize(Archive& ar) override;

 private:
  Part<SceneObject> selectedOverlay_;
  Part<StatefulButton> button_;
  Part<LocalizableText> gearNameText_;
  Part<GearCard> gearCard_;
  Part<GearStatsUi> gearStatsUi_;
  Part<GearOwnerView> gearOwnerView_;
  GearRef gearData_;
  Connection click_, cardClick_;
};

// An item in the upper half, where two are compared.
class GearSwapSide final : public Component {
 public:
  void OnShow(const GearRef& item);  // null shows nothing
  GearStatsUi& Stats() const { return *gearStatsUi_; }
  void Serialize(Archive& ar) override;

 private:
  Part<SceneObject> view_;
  Part<GearHeader> gearHeader_;
  Part<GearCard> gearCard_;
  Part<GearStatsUi> gearStatsUi_;
  Part<GearOwnerView> gearOwnerView_;
};

struct GearSwapConfig {
  HeroRef heroData;
  GearSlotType slotType = GearSlotType::None;
};

class GearSwapScreen final : public CloseableScreen<GearSwapConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void UpdateSides();
  void UpdateList();
  Routine Fill(std::vector<GearRef> candidates);
  void Add(const GearRef& item, size_t index);
  void Select(GearSwapViewEntry& entry, const GearRef& item);
  void EquipSelected();
  void TakeOff();
  GearRef Worn() const;

  Part<StatefulButton> equip_, unequip_;
  Part<GearSwapSide> left_, right_;
  TemplateRef<GearSwapViewEntry> gearEntryPrefab_;
  Part<SceneObject> gearContainer_, noGear_;
  AudioClipWithVolumeConfig equipSfx_;
  Rows<GearSwapViewEntry> gearEntries_;
  std::vector<Connection> clicks_;
  GearRef selected_;
  RoutineId fill_;
};

}  // namespace morvane::views
