#pragma once
// What a hero wears, on his screen: four slots, and two buttons that fill or empty all of them.
#include "rules/heroes/gear/gear_manager.h"
#include "ui/controls/button.h"
#include "ui/effects/effect.h"
#include "ui/sound/sounds.h"
#include "views/common/cards/gear_card.h"

namespace morvane::views {

// One slot: the card of the item, or an empty place to put one. Marked while something better lies around.
class GearSlotView final : public Component {
 public:
  void OnShow(const HeroRef& hero);
  void OnHide();
  void UpdateView();
  void Serialize(Archive& ar) override;

 private:
  void Open() const;

  GearSlotType slot_ = GearSlotType::None;
  Part<StatefulButton> emptySlot_;
  Part<GearCard> gearCard_;
  Part<SceneObject> highlight_;
  HeroRef hero_;
  Connection slotClicked_, cardClicked_;
};

class ManageHeroGear final : public Component {
 public:
  void OnShow(HeroRef hero);
  void OnHide();
  bool HasAvailableItemForAnySlot() const;
  bool HasAnyGearEquipped() const;
  void Serialize(Archive& ar) override;

 private:
  void UpdateView();

  std::vector<Part<GearSlotView>> slots_;
  Part<StatefulButton> unequipAll_, autoEquip_;
  Part<SceneObject> autoEquipHighlight_;
  TemplateRef<MessageBoxScreenFx> nothingBetterNotice_;
  AudioClipWithVolumeConfig equipSfx_;
  HeroRef hero_;
  Connection unequipClicked_, equipClicked_, refusedClicked_;
};

}  // namespace morvane::views
