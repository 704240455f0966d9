#pragma once
// What enemies leave behind: gold, and sometimes an item.
#include <optional>
#include <string>
#include <vector>

#include "foundation/content/random_streak.h"
#include "gamestate/records/game_database.h"
#include "gamestate/tables/gear_config.h"
#include "rules/battle/config/encounter.h"

namespace morvane::rules {

struct GearDropDungeonConfig {
  struct RarityChance {
    GearRarity rarity = GearRarity::None;
    int32_t tickets = 0;
    void Serialize(Archive& ar);
  };
  PseudoRandomBoolFn dungeonBattleDropChance;
  std::vector<RarityChance> rarityChance;

  GearRarity RollRandomRarity(Random& random) const;
  void Serialize(Archive& ar);
};

struct GearDropConfig final : Asset {
  struct RarityToGoldDrop {
    Rarity rarity = Rarity::Unknown;
    int32_t goldDrop = 0;
    void Serialize(Archive& ar);
  };
  int32_t levelGoldDivisor = 10;                       // one more gold for every so many levels
  std::vector<RarityToGoldDrop> baseRarityGoldDrop;    // by the enemy's kind
  std::vector<RarityToGoldDrop> fusionRarityGoldDrop;  // by how rare this one is
  std::vector<GearDropDungeonConfig> dungeonDropList;  // in the order of the dungeons

  int32_t GetGoldDrop(const Waves& waves) const;
  // The items of a battle, if it drops any: then its transaction resets the streak of that id, else it increases it.
  // `dungeonIndex` counts from 0.
  std::optional<std::vector<GearData>> RollRandomDungeonAreaBattleReward(const GearMainConfig& gear,
                                                                         const GameDatabase& db, int32_t dungeonIndex,
                                                                         const std::string& streakId,
                                                                         Random& random) const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// The streak of all battles in a dungeon.
std::string GearDropStreakId(const std::string& locationId, const std::string& dungeonId);

// Up to so many different kinds of items of that rarity.
std::vector<const GearItemConfig*> PickGearTypes(const GearMainConfig& gear, GearRarity rarity, size_t count,
                                                 Random& random);

}  // namespace morvane::rules
