#include "rules/heroes/gear/gear_equip.h"

#include <algorithm>

#include "foundation/base/log.h"
#include "foundation/ports.h"
#include "gamestate/transactions/heroes.h"

namespace morvane::rules {

static const Logger kLog("GearItemConfig");

// Of equals the one that was found first; null when there is none.
static const OwnedGear* FindStrongestFree(const GearManager& gear, GearSlotType slot, const HeroData& hero) {
  const HeroConfig* type = gear.characters.Find(hero.heroId);
  if (!type) return nullptr;
  const auto& free = gear.Free();
  const auto found = std::ranges::find_if(
      free, [&](const OwnedGear* item) { return item->type->slot == slot && type->CanWear(*item->type); });
  return found == free.end() ? nullptr : *found;
}

bool HasAvailableItemForSlot(const GearManager& gear, GearSlotType slot, const HeroData& hero) {
  const OwnedGear* best = FindStrongestFree(gear, slot, hero);
  const OwnedGear* worn = gear.GetGear(hero, slot);
  return best && (!worn || best->power > worn->power);
}
bool HasAvailableItemForAnySlot(const GearManager& gear, const HeroData& hero) {
  return std::ranges::any_of(kGearSlots, [&](GearSlotType slot) { return HasAvailableItemForSlot(gear, slot, hero); });
}

static bool SetGear(GearManager& gear, const HeroData& hero, GearSlotType slot, const std::string& gearId) {
  if (hero.isSupportHero) {
    kLog.Error("Can't manage support heroes gear!");
    return false;
  }
  if (!gear.db.Live().inventory.heroes.GetHero(hero.id)) return false;
  return gear.db.ApplyTransaction(HeroGearSetTransaction{hero.id, slot, gearId});
}
bool Equip(GearManager& gear, const HeroData& hero, GearSlotType slot, const std::string& gearId) {
  return gear.Find(gearId) && SetGear(gear, hero, slot, gearId);
}
bool UnEquip(GearManager& gear, const HeroData& hero, GearSlotType slot) { return SetGear(gear, hero, slot, ""); }

bool AutoEquip(GearManager& gear, const HeroData& hero) {
  bool changed = false;
  for (const GearSlotType slot : kGearSlots) {
    const OwnedGear* best = FindStrongestFree(gear, slot, hero);
    const OwnedGear* worn = gear.GetGear(hero, slot);
    if (best && best->power > (worn ? worn->power : 0)) changed |= Equip(gear, hero, slot, best->data->instanceId);
  }
  if (changed) TrackEvent("gearAutoEquip");
  return changed;
}
bool UnEquipAll(GearManager& gear, const HeroData& hero) {
  bool changed = false;
  for (const GearIdentifierData& worn : std::vector(hero.gear)) changed |= UnEquip(gear, hero, worn.slotType);
  return changed;
}

}  // namespace morvane::rules
