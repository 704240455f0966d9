#pragma once
// The adventure map of a dungeon: paths of battles with keys, pieces of the map and treasures.
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/text.h"
#include "gamestate/rewards/reward_config.h"
#include "rules/battle/config/encounter.h"

namespace morvane::views {
class AdventureMap;
}

namespace morvane::rules {

// One path, battle after battle.
struct DungeonAdventurePathConfig final : Asset {
  struct Point {
    int32_t starRequirement = 0;
    bool isBonus = false;  // named and sorted apart from the others
    bool hasKey = false;
    bool hasMapPiece = false;
    AssetRef<RewardConfig> treasureReward;  // of the chest that stands there, if there is one
    AssetRef<RewardConfig> instantReward;   // comes with the won battle, if there is one
    void Serialize(Archive& ar);
  };

  std::string pathId;                           // stands in the player's progress
  std::string areaId;                           // only old games ask for it
  AssetRef<SequentialEncounterConfig> battles;  // one milestone for each point
  std::vector<Point> battleConfig;

  int32_t GetBattleCount() const { return static_cast<int32_t>(battleConfig.size()); }
  int32_t Count(bool Point::*what, int32_t end) const;  // among the first points, up to `end`
  int32_t GetKeys() const { return Count(&Point::hasKey, GetBattleCount()); }
  int32_t GetMapPieces() const { return Count(&Point::hasMapPiece, GetBattleCount()); }
  int32_t GetTreasures() const;
  int32_t GetFirstKeyIndex() const;  // -1 when there is none
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct DungeonAdventureConfig final : Asset {
  TemplateRef<views::AdventureMap> adventureMapReference;
  std::vector<AssetRef<DungeonAdventurePathConfig>> dungeonAdventurePathConfig;

  int32_t GetTotalKeys() const;
  int32_t GetTotalMapPieces() const;
  int32_t GetBattleCount() const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// What points are called.
struct DungeonAdventureMainConfig final : Asset {
  LocalizableTextProperty mapPointBattleLoca;
  LocalizableTextProperty mapPointBonusLoca;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
