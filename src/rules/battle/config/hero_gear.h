#pragma once
#include "gamestate/gear_config.h"

namespace morvane::rules {

struct HeroConfig;

// Whether heroes of this type may wear it: weapons belong to a class, armour to a weight.
bool CanWear(const HeroConfig& type, const GearItemConfig& gear);

}  // namespace morvane::rules
