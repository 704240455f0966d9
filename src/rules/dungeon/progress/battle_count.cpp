#include "rules/dungeon/progress/battle_count.h"

#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

BattleCount CountBattles(const DungeonArea& area) {
  const int32_t extra = IsFirstOfAll(area);
  return {area.Stage() + extra, area.config.GetMaximumStages() + extra};
}

bool IsFirstOfAll(const DungeonArea& area) {
  const Dungeon& dungeon = area.dungeon;
  return area.index == 0 && dungeon.number == 1 && &dungeon.location == &dungeon.game.locations.front();
}

}  // namespace morvane::rules
