#pragma once
// The world as designers write it: locations, their dungeons, and what holds for all of them.
#include <string>
#include <vector>

#include "foundation/flow/condition.h"
#include "foundation/text/text.h"
#include "foundation/time/timing.h"
#include "rules/battle/config/hero_config.h"
#include "rules/dungeon/config/adventure_config.h"
#include "rules/dungeon/config/area_config.h"

namespace morvane::engine {
class PlaceMark;
}
namespace morvane::views {
class DungeonInstance;
}

namespace morvane::rules {

struct QuestListAsset;

struct DungeonConfig final : Asset {
  std::string id;
  LocalizableTextProperty displayName;
  AssetRef<DungeonAdventureConfig> adventureConfig;
  double completedCostMultiplier = 1;  // of all costs, while finished dungeons raise the income
  double wispCostMultiplier = 1;
  double crystalCostMultiplier = 1;
  double ascensionBoostMultiplier = 1;  // of the income
  int32_t requiredMapPieces = 0;        // of the location, before the dungeon opens
  double startingCash = 0;
  bool isComingSoon = false;
  TemplateRef<views::DungeonInstance> scene;
  std::vector<AssetRef<DungeonAreaBalancing>> areaBalancingList;  // each opens with one key more
  AssetRef<QuestListAsset> quests;
  TemplateRef<engine::PlaceMark> battleScene;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct LocationConfig final : Asset {
  std::string id;
  std::vector<AssetRef<DungeonConfig>> dungeonConfigList;
  void Serialize(Archive& ar) override;
};
struct LocationConfigList final : Asset {
  std::vector<AssetRef<LocationConfig>> locationConfigList;
  void Serialize(Archive& ar) override;
};

struct DungeonGlobalConfig final : Asset {
  LocalizableTextProperty areaLoca;    // "Area ##1##"
  LocalizableTextProperty stageLoca;   // "Stage ##1##"
  float dungeonFinishedBoost = 0.05f;  // what each finished dungeon adds to the income of its location
  int32_t crystalsRefillGemCost = 0;
  MVTimeSpan crystalsRefillDuration;  // as much income as this time brings

  std::string GetAreaName(int32_t number) const;
  std::string GetStageName(int32_t number) const;
  static bool CrystalRefillEnabled();
  int32_t CrystalsRefillGemCost() const;
  TimeSpan CrystalRefillDuration() const;
  void Serialize(Archive& ar) override;
};

struct GlobalConfig final : Asset {
  double offlineCashMultiplier = 1;
  MVTimeSpan offlineCashTrigger;              // the player is asked only after a longer absence
  MVTimeSpan maxOfflineEarning;               // the longest absence that is paid
  MVTimeSpan maxOfflineEarningPlus10Manager;  // and what the manager adds
  // The player is asked for a review once this area is open.
  std::string reviewLocationId = "location_01";
  std::string reviewDungeonId = "dungeon_02";
  std::string reviewAreaId = "area_01";
  ConditionList reviewConditionList;
  void Serialize(Archive& ar) override;
};

// What battles for progress give, by what a hero's next level costs.
struct BattleRewardCalculationConfig final : Asset {
  struct DivisorFn {
    double baseValue = 0;
    double divisorValue = 1;
    double operator()(double dividend) const { return dividend / divisorValue + baseValue; }
    void Serialize(Archive& ar);
  };
  DivisorFn xpDivisorFn;
  DivisorFn valorDivisorFn;
  MVTimeSpan battleGoldReward;  // as much cash as this time brings
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// Who fights in the areas. The hero gets the looks of one of the player's, the enemy those of the area's.
struct IdleBattleConfig final : Asset {
  AssetRef<HeroConfig> idleHero;
  AssetRef<HeroConfig> idleHeroRanged;
  AssetRef<HeroConfig> idleEnemy;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
