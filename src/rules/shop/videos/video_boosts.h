#pragma once
// What a watched video adds to a boost that lasts for hours.
#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

// A video that doubles the income at its shrine also counts towards the bonus gems.
enum class BoostPlace { Card, Shrine };

// Prolongs the boost up to its longest time, or begins it. False when it could not be stored.
[[nodiscard]] bool ExtendBoost(GameRules& game, GlobalBoostType type, BoostPlace place);

}  // namespace morvane::rules
