#pragma once
// How many battles an area has, as the player counts them.
#include <cstdint>

#include "foundation/base/namespaces.h"

namespace morvane::rules {

class DungeonArea;

struct BattleCount {
  int32_t won = 0;
  int32_t all = 0;
};
BattleCount CountBattles(const DungeonArea& area);
// The game begins with a battle for its very first area, which has one more than the others.
bool IsFirstOfAll(const DungeonArea& area);

}  // namespace morvane::rules
