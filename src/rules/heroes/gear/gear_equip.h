#pragma once
// Who wears what.
#include "rules/heroes/gear/gear_manager.h"

namespace morvane::rules {

// Whether the hero could wear something that nobody wears, and that is stronger than what he has there.
bool HasAvailableItemForSlot(const GearManager& gear, GearSlotType slot, const HeroData& hero);
bool HasAvailableItemForAnySlot(const GearManager& gear, const HeroData& hero);

// False when nothing changed: the heroes of a labyrinth keep what they have, and the game may refuse to store it.
bool Equip(GearManager& gear, const HeroData& hero, GearSlotType slot, const std::string& gearId);
bool UnEquip(GearManager& gear, const HeroData& hero, GearSlotType slot);
// Puts the strongest item that nobody wears into every slot where it is stronger than the present one.
bool AutoEquip(GearManager& gear, const HeroData& hero);
bool UnEquipAll(GearManager& gear, const HeroData& hero);

}  // namespace morvane::rules
