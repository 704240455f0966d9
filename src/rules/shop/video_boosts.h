#pragma once
// What a watched video adds to a boost that lasts for hours.
#include "rules/dungeon/dungeons.h"

namespace morvane::rules {

// Prolongs the boost up to its longest time, or begins it. False when it could not be stored.
[[nodiscard]] bool ExtendBoost(Dungeons& game, GlobalBoostType type);

}  // namespace morvane::rules
