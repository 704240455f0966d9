#include "rules/modes/mode_unlock.h"

#include "rules/dungeon/config/dungeon_config.h"

namespace morvane::rules {

bool ModeUnlock::IsReached(const GameDatabase& db) const {
  return db.locations.GetDungeon(requiredLocation, requiredDungeon).IsUnlocked();
}

int32_t ModeUnlock::DungeonNumber(const MainConfig& config) const {
  for (const auto& location : config.Get<LocationConfigList>().locationConfigList) {
    if (location->id != requiredLocation) continue;
    for (size_t i = 0; i < location->dungeonConfigList.size(); ++i) {
      if (location->dungeonConfigList[i]->id == requiredDungeon) return static_cast<int32_t>(i + 1);
    }
  }
  return 0;
}

void ModeUnlock::Serialize(Archive& ar) {
  ar("requiredLocation", requiredLocation);
  ar("requiredDungeon", requiredDungeon);
}

}  // namespace morvane::rules
