#pragma once
// How far a game has got, in the two numbers by which the player tells two games apart.
#include "foundation/content/main_config.h"
#include "gamestate/records/locations.h"

namespace morvane::services {

struct ProgressSummary {
  int32_t dungeonCount = 1;
  int32_t areaCount = 1;  // in the last dungeon that is open
};

ProgressSummary Summarize(const Locations& locations, const MainConfig& config);

}  // namespace morvane::services
