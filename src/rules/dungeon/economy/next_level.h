#pragma once
// Crystals that an area makes, the wisps carry or the fountain converts in a minute: at any level, with the present
// boosts. The difference between two levels is what an upgrade is worth.
#include "rules/dungeon/economy/area.h"
#include "rules/dungeon/economy/buildings.h"

namespace morvane::rules {

double CrystalsPerMinute(const DungeonArea& area, int32_t level);
double CrystalsPerMinute(const Wisps& wisps, int32_t level);
double CrystalsPerMinute(const Fountain& fountain, int32_t level);

}  // namespace morvane::rules
