#pragma once
// One slot of a hero: what he wears there, and what he could wear instead.
#include "ui/controls/button.h"
#include "ui/controls/long_list.h"
#include "ui/screens/screen.h"
#include "ui/sound/sounds.h"
#include "views/common/cards/gear_card.h"
#include "views/heroes/gear/gear_widgets.h"

namespace morvane::views {

// One of the candidates. A tap chooses it; its small button shows it alone.
class GearSwapViewEntry final : public Poolable {
 public:
  Signal<const GearRef&> Clicked;

  void OnShow(const GearRef& item, size_t index, const GearRef& worn);
  void SetSelected(bool selected) { selectedOverlay_->SetActive(selected); }
  void OnHide();
  void Serialize(Archive& ar) override;

 private:
  Part<SceneObject> selectedOverlay_;
  Part<StatefulButton> button_, infoButton_;
  Part<LocalizableText> gearNameText_;
  Part<GearCard> gearCard_;
  Part<GearStatsUi> gearStatsUi_;
  Part<GearOwnerView> gearOwnerView_;
  GearRef gearData_;
  Connection click_, cardClick_, infoClick_;
};

// An item in the upper half, where two are compared.
class GearSwapSide final : public Component {
 public:
  void OnShow(const GearRef& item);  // null shows nothing
  GearStatsUi& Stats() const { return *gearStatsUi_; }
  void Serialize(Archive& ar) override;

 private:
  Part<SceneObject> view_, hint_;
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
  void Select(const GearRef& item);
  bool IsSelected(const GearRef& item) const { return selected_ && selected_->instanceId == item->instanceId; }
  void EquipSelected();
  void TakeOff();
  GearRef Worn() const;

  Part<StatefulButton> equip_, unequip_;
  Part<GearSwapSide> left_, right_;
  TemplateRef<GearSwapViewEntry> gearEntryPrefab_;
  Part<SceneObject> gearContainer_, noGear_;
  AudioClipWithVolumeConfig equipSfx_;
  std::vector<GearRef> candidates_;
  LongList<GearSwapViewEntry> gearEntries_;
  GearRef selected_;
};

}  // namespace morvane::views
