#pragma once
// The dungeon with which a mode of the village opens. A mode's configuration holds one, and lends it its two fields:
//
//   ModeUnlock unlock{.requiredDungeon = "dungeon_03"};
//   void Serialize(Archive& ar) override { unlock.Serialize(ar); ... }
#include <string>

#include "foundation/content/main_config.h"
#include "gamestate/records/game_database.h"

namespace morvane::rules {

struct ModeUnlock {
  std::string requiredLocation = "location_01";
  std::string requiredDungeon;

  bool IsReached(const GameDatabase& db) const;
  // As the player counts them, from 1. 0 when there is no such dungeon.
  int32_t DungeonNumber(const MainConfig& config) const;
  void Serialize(Archive& ar);
};

}  // namespace morvane::rules
