#pragma once
// Repairs progress that an older version of the game has stored. Each is done once.
#include "app/game_rules.h"

namespace morvane::app {

// One that fails is logged, and the others still run.
void Migrate(GameRules& rules, TransactionDBManager& database);

}  // namespace morvane::app
