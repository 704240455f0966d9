#include "rules/battle/config/hero_gear.h"

#include <algorithm>

#include "rules/battle/config/hero_config.h"

namespace morvane::rules {

bool CanWear(const HeroConfig& type, const GearItemConfig& gear) {
  switch (GetRestrictionType(gear.slot)) {
    case GearRestrictionType::Class: return gear.classRestriction == type.classType;
    case GearRestrictionType::Weight: return gear.weightRestriction == GetGearWeightType(type.classType);
    default: return true;
  }
}

bool HasAvailableItemForSlot(GearSlotType slot, const HeroConfig& type, const HeroData& hero, const Inventory& inventory,
                             const GearMainConfig& gear) {
  const GearData* worn = inventory.gear.GetGear(hero, slot);
  const auto isBetter = [&](const GearData& item) {
    const GearItemConfig* config = gear.GetGearConfig(item.gearId);
    return config && config->slot == slot && CanWear(type, *config) && !inventory.heroes.FindOwner(item.instanceId) &&
           (!worn || gear.GetPowerLevel(item) > gear.GetPowerLevel(*worn));
  };
  return std::ranges::any_of(inventory.gear.gearDataList, isBetter);
}

bool HasAvailableItemForAnySlot(const HeroConfig& type, const HeroData& hero, const Inventory& inventory,
                                const GearMainConfig& gear) {
  return std::ranges::any_of(kGearSlots, [&](GearSlotType slot) {
    return HasAvailableItemForSlot(slot, type, hero, inventory, gear);
  });
}

}  // namespace morvane::rules
