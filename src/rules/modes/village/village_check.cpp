#include "rules/modes/village/village_check.h"

#include "foundation/content/problems.h"
#include "rules/modes/village/hunt/hunt_config.h"
#include "rules/modes/village/siege/siege_config.h"

namespace morvane::rules {

static void CheckPrey(const VillageSiegeHuntModeConfig& mode, const Characters& characters, Problems& problems) {
  if (!mode.huntEncounters) return;
  for (const AssetRef<HuntEncounterBalance>& level : mode.huntEncounters->encounterBalancing) {
    if (!level->heroFilterAsset) continue;
    for (const AssetRef<HeroConfig>& prey : level->heroFilterAsset->GetHeroConfigs()) {
      if (!characters.Find(prey->heroId)) problems.AddAt(mode.name, 0, "", prey->name + " is in no list of characters");
    }
  }
}

void CheckVillage(const MainConfig& config, Problems& problems) {
  const auto& characters = config.Get<Characters>();
  if (const auto* siege = config.Find<VillageSiegeConfig>()) {
    for (const auto& campaign : siege->sequentialEncounterConfig) {
      campaign->CheckForMissingEnemyTypes(characters.enemyConfigList, problems);
    }
  }
  const auto* hunt = config.Find<VillageSiegeHuntConfig>();
  if (!hunt) return;
  if (hunt->unlock.DungeonNumber(config) == 0) {
    problems.AddAt(hunt->name, 0, "requiredDungeon", "there is no dungeon " + hunt->unlock.requiredDungeon);
  }
  for (const auto& mode : hunt->huntModes) CheckPrey(*mode, characters, problems);
}

}  // namespace morvane::rules
