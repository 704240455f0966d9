#include "services/backend/restore/progress_summary.h"

#include "rules/dungeon/config/dungeon_config.h"

namespace morvane::services {

static constexpr std::string_view kLocationId = "location_01";

static int32_t CountKeys(const DungeonConfig& config, const LocationDungeon& dungeon) {
  int32_t keys = 0;
  for (const auto& path : config.adventureConfig->dungeonAdventurePathConfig) {
    keys += path->Count(&DungeonAdventurePathConfig::Point::hasKey, dungeon.adventureV2.GetPath(path->pathId).progress);
  }
  return keys;
}

ProgressSummary Summarize(const Locations& locations, const MainConfig& config) {
  const Location& location = locations.GetLocation(kLocationId);
  ProgressSummary summary = {.dungeonCount = std::max(1, location.DungeonCount())};
  for (const auto& authored : config.Get<LocationConfigList>().locationConfigList) {
    if (authored->id != kLocationId) continue;
    for (const auto& dungeonConfig : authored->dungeonConfigList) {
      const LocationDungeon& dungeon = location.GetDungeon(dungeonConfig->id);
      if (!dungeon.IsUnlocked() || !dungeonConfig->adventureConfig) continue;
      summary.areaCount = CountKeys(*dungeonConfig, dungeon) + 1;
    }
  }
  return summary;
}

}  // namespace morvane::services
