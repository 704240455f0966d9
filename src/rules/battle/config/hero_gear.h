#pragma once
// Which gear a hero may wear, and whether there is better gear for it than it wears.
#include "gamestate/gear_config.h"
#include "gamestate/inventory.h"

namespace morvane::rules {

struct HeroConfig;

bool CanWear(const HeroConfig& type, const GearItemConfig& gear);

// Whether somebody's free item would make the hero stronger there than what it wears, if it wears anything.
bool HasAvailableItemForSlot(GearSlotType slot, const HeroConfig& type, const HeroData& hero, const Inventory& inventory,
                             const GearMainConfig& gear);
bool HasAvailableItemForAnySlot(const HeroConfig& type, const HeroData& hero, const Inventory& inventory,
                                const GearMainConfig& gear);

}  // namespace morvane::rules
