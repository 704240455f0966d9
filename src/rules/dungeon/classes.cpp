#include "rules/dungeon/classes.h"

#include <algorithm>

#include "rules/dungeon/conditions/economy_conditions.h"
#include "rules/dungeon/conditions/hero_conditions.h"
#include "rules/dungeon/conditions/player_conditions.h"
#include "rules/dungeon/conditions/progress_conditions.h"
#include "rules/dungeon/config/boost_config.h"
#include "rules/dungeon/config/building_config.h"
#include "rules/dungeon/config/dungeon_config.h"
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
      KindOf<ICondition, KeyCondition>("KeyCondition", "557301d8-b13d-4f51-9695-1cbc4515ddc2"),
      KindOf<ICondition, MapPieceCondition>("MapPieceCondition", "f0fe29c8-bfb3-4a6c-8b49-47e031458bc6"),
      KindOf<ICondition, UnlockedDungeonCondition>("UnlockedDungeonCondition", "D7C68329-3C3C-4B4B-A833-85EF9973BB2F"),
      KindOf<ICondition, CanUnlockDungeonCondition>("CanUnlockDungeonCondition",
                                                    "8b9b99d9-bf50-4e6f-9d37-6e59615dc7cd"),
      KindOf<ICondition, CurrentlyInDungeonCondition>("CurrentlyInDungeonCondition",
                                                      "AF822BA2-0CA2-4E29-9EDD-451CECC4DE66"),
      KindOf<ICondition, DungeonFinishedCondition>("DungeonFinishedCondition", "EEAC1CFD-E8F6-4999-BF7C-99435E032597"),
      KindOf<ICondition, GearMigrationCondition>("GearMigrationCondition", "55668C06-6BDE-4EC3-82EB-AA2AEC7BDE64"),
      KindOf<ICondition, GearMigrationHasReward>("GearMigrationHasReward", "8D6A69D2-BF4A-4406-9889-186536333757"),

      KindOf<ICondition, CanUpgradeCrystal>("CanUpgradeCrystal", "E4FD6EBE-B090-47D0-87F9-1EE64B7CA4EC"),
      KindOf<ICondition, CanUpgradeWisps>("CanUpgradeWisps", "C0CAD94A-5823-495E-92A6-BEC3E54660A0"),
      KindOf<ICondition, CanUpgradeCrystalAndWisps>("CanUpgradeCrystalAndWisps",
                                                    "25E73E62-6550-4748-B48D-FE713868CF91"),
      KindOf<ICondition, DungeonAreaCrystalPileSizeCondition>("DungeonAreaCrystalPileSizeCondition",
                                                              "5397F1F7-0464-4A06-9D6C-D7006CB0BD40"),
      KindOf<ICondition, DungeonCrystalConverterPileSizeCondition>("DungeonCrystalConverterPileSizeCondition",
                                                                   "47F2C0F9-93CF-4296-87E8-0AD42DD1A9A1"),
      KindOf<ICondition, DungeonBottleneckCondition>("DungeonBottleneckCondition",
                                                     "D2C772BA-2390-4C48-9D2B-C58A27552A9E"),
      KindOf<ICondition, DungeonEfficiencyCondition>("DungeonEfficiencyCondition",
                                                     "9096D469-7D7A-4C60-8742-83E42B9B104B"),

      KindOf<ICondition, ABGroupCondition>("ABGroupCondition", "BA41B2D1-441F-4016-9D97-0BCEA4D2AD6B"),
      KindOf<ICondition, ConfigCondition>("ConfigCondition", "1C4B96CC-7576-49C5-BF22-0B3B4FE1430B"),
      KindOf<ICondition, InstallVersionCondition>("InstallVersionCondition", "C5566E6D-B6EC-4D41-B3AF-5138FF8AD1BB"),
      KindOf<ICondition, BoostActiveCondition>("BoostActiveCondition", "40428ee5-2034-4498-bb5e-9540c839c0da"),
      KindOf<ICondition, HasDoneCondition>("HasDoneCondition", "6103640B-9441-4158-B1EB-5F23E846F9AD"),
      KindOf<ICondition, VillageSiegeProgressCondition>("VillageSiegeProgressCondition",
                                                        "C7531FA3-E991-4571-9975-9A22975C8D63"),
      KindOf<ICondition, PremiumBoostCondition>("PremiumBoostCondition", "6C5D488D-8086-4362-B8E7-70B0FA482BDB"),

      KindOf<ICondition, CanFuseAnyRareHero>("CanFuseAnyRareHero", "ABA83FB4-2F67-4AE8-94D0-F2864917782F"),
      KindOf<ICondition, CanUpgradeEquippedHero>("CanUpgradeEquippedHero", "08fdcaac-3f18-4c97-a99e-93d3f23acc5f"),
      KindOf<ICondition, CommonHeroCounter>("CommonHeroCounter", "14C28DD1-89C6-4FF9-A94A-4C0834908570"),
      KindOf<ICondition, CanDismissUntrainedHero>("CanDismissUntrainedHero", "570D8B0E-6385-4E06-9C8C-AB33C6EB5E19"),
      KindOf<ICondition, HeroCountCondition>("HeroCountCondition", "3330A485-5C6F-49F3-B37B-E1832832AFCF"),
      KindOf<ICondition, HasFuseHeroHighlight>("HasFuseHeroHighlight", "f9f59c54-95cf-4117-a951-036b11cf8aa1"),
      KindOf<ICondition, HasNewHeroTypeCondition>("HasNewHeroTypeCondition", "b6d675c0-2690-4b26-a22f-c4545cd6f86d"),
      KindOf<ICondition, SummonScrollsAvailable>("SummonScrollsAvailable", "55922f67-a65b-4589-9297-11a463e429be"),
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

// The shop's lists follow the dungeons of the first location. A row for another dungeon would never take effect.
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
