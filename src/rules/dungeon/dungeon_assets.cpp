#include "rules/dungeon/dungeon_assets.h"

#include "rules/dungeon/config/boost_config.h"
#include "rules/dungeon/config/building_config.h"
#include "rules/dungeon/config/dungeon_config.h"
#include "rules/dungeon/premium_boost_condition.h"
#include "rules/dungeon/quests.h"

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
      AssetClassOf<AdBoostConfig>("AdBoostConfig"),
      AssetClassOf<TimedAdBoostConfig>("TimedAdBoostConfig"),
      AssetClassOf<TimedSessionAdBoostConfig>("TimedSessionAdBoostConfig"),
  };
  return classes;
}

Kinds DungeonConditions() {
  static const Kind kinds[] = {
      KindOf<ICondition, PremiumBoostCondition>("PremiumBoostCondition", "6C5D488D-8086-4362-B8E7-70B0FA482BDB"),
  };
  return MakeKinds(kinds);
}

}  // namespace morvane::rules
