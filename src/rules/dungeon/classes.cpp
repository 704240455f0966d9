#include "rules/dungeon/classes.h"

#include <algorithm>

#include "rules/dungeon/config/boost_config.h"
#include "rules/dungeon/config/building_config.h"
#include "rules/dungeon/config/dungeon_config.h"
#include "rules/dungeon/economy/premium_boost_condition.h"
#include "rules/dungeon/progress/progress_conditions.h"
#include "rules/dungeon/progress/quests.h"
#include "rules/heroes/characters.h"
#include "rules/heroes/gear/gear_drops.h"
#include "rules/heroes/shop/gear_shop_config.h"

namespace morvane::rules {

AssetClasses DungeonAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<LocationConfigList>("LocationConfigList"),
      AssetClassOf<LocationConfig>("LocationConfig"),
      AssetClassOf<DungeonConfig>("DungeonConfig"),
      AssetClassOf<DungeonAreaBalancing>("DungeonAreaBalancing"),
      AssetClassOf<DungeonAreaCostAndProductionBalancing>("DungeonAreaCostAndProductionBalancing"),
      AssetClassOf<MilestoneAsset>("MilestoneAsset"),
      AssetClassOf<WispConfig>("WispConfig"),
      AssetClassOf<CrystalConfig>("CrystalConfig"),
      AssetClassOf<DungeonAdventureConfig>("DungeonAdventureConfig"),
      AssetClassOf<DungeonAdventurePathConfig>("DungeonAdventurePathConfig"),
      AssetClassOf<DungeonAdventureMainConfig>("DungeonAdventureMainConfig"),
      AssetClassOf<QuestListAsset>("QuestListAsset"),
      AssetClassOf<ProgressionQuestConfig>("ProgressionQuestConfig"),

      AssetClassOf<GlobalConfig>("GlobalConfig"),
      AssetClassOf<DungeonGlobalConfig>("DungeonGlobalConfig"),
      AssetClassOf<IdleBattleConfig>("IdleBattleConfig"),
      AssetClassOf<BattleRewardCalculationConfig>("BattleRewardCalculationConfig"),
      AssetClassOf<NotificationTextBalancing>("NotificationTextBalancing"),
      AssetClassOf<AdBoostConfig>("AdBoostConfig"),
      AssetClassOf<TimedAdBoostConfig>("TimedAdBoostConfig"),
      AssetClassOf<TimedSessionAdBoostConfig>("TimedSessionAdBoostConfig"),
  };
  return classes;
}

Kinds DungeonConditions() {
  static const Kind kinds[] = {
      KindOf<ICondition, AdventureProgressCondition>("AdventureProgressCondition",
                                                     "AED8EB99-208E-4EC0-A0EC-D8FD7D2090B0"),
      KindOf<ICondition, LocationDungeonAreaProgressCondition>("LocationDungeonAreaProgressCondition",
                                                               "61AEC94F-F3DA-439C-B488-C0D85D8866DB"),
      KindOf<ICondition, PremiumBoostCondition>("PremiumBoostCondition", "6C5D488D-8086-4362-B8E7-70B0FA482BDB"),
  };
  return MakeKinds(kinds);
}

static void CheckDungeon(const MainConfig& config, const LocationConfig& location, const DungeonConfig& dungeon,
                         Problems& problems) {
  const auto report = [&](const std::string& what) { problems.AddAt(dungeon.name, 0, "", what); };
  if (config.Get<WispConfig>().GetMaxLevel(location.id, dungeon.id) < 1) report("its wisps have no highest level");
  if (config.Get<CrystalConfig>().GetMaxLevel(location.id, dungeon.id) < 1) report("its fountain has no highest level");
  for (const ProgressionQuest& quest : dungeon.quests ? dungeon.quests->questList : std::vector<ProgressionQuest>()) {
    if (!config.Get<ProgressionQuestConfig>().GetConfig(quest.type)) {
      report("nobody says what quests of the kind " + std::string(NameOf(quest.type)) + " look like");
    }
  }
  const auto checkEnemies = [&](const AssetRef<SequentialEncounterConfig>& battles) {
    if (battles) battles->CheckForMissingEnemyTypes(config.Get<Characters>().enemyConfigList, problems);
  };
  for (const auto& area : dungeon.areaBalancingList) checkEnemies(area->sequentialEncounterConfig);
  if (!dungeon.adventureConfig) return;
  for (const auto& path : dungeon.adventureConfig->dungeonAdventurePathConfig) checkEnemies(path->battles);
}

// Its lists follow the dungeons of the first location. A row for another one would never come to pass.
static void CheckGearShop(const GearShopConfig& shop, const LocationConfig& location, Problems& problems) {
  for (const std::string& id : shop.DungeonIds()) {
    const auto isIt = [&id](const AssetRef<DungeonConfig>& dungeon) { return dungeon->id == id; };
    if (std::ranges::none_of(location.dungeonConfigList, isIt)) {
      problems.AddAt(shop.name, 0, "", "there is no dungeon " + id + " in " + location.id);
    }
  }
}

void CheckDungeons(const MainConfig& config, Problems& problems) {
  const GearShopConfig* shop = config.Find<GearShopConfig>();
  for (const auto& location : config.Get<LocationConfigList>().locationConfigList) {
    const size_t count = location->dungeonConfigList.size();
    if (config.Get<GearDropConfig>().dungeonDropList.size() < count) {
      problems.AddAt(location->name, 0, "", "there are more dungeons than drop tables");
    }
    if (shop && location->id == "location_01") CheckGearShop(*shop, *location, problems);
    for (const auto& dungeon : location->dungeonConfigList) CheckDungeon(config, *location, *dungeon, problems);
  }
}

}  // namespace morvane::rules
