#pragma once
// Makes the enemies of a labyrinth fit the player: they follow the rating that his heroes had when the run began, and
// grow from node to node and from floor to floor.
#include "gamestate/records/labyrinth.h"
#include "rules/heroes/roster/hero_manager.h"
#include "rules/modes/battle_generator.h"

namespace morvane::rules {

// All that decides how strong the enemies of a node are.
struct NodeDifficulty {
  LabyrinthHeroRating rating;
  int32_t nodeNumber = 0;
  int32_t floorNumber = 1;
};

struct LabyrinthBattleConfig final : Asset {
  static constexpr int32_t kEnemiesPerWave = 3;

  int32_t numberOfHeroesCheckedForRating = 5;
  float rarityChanceIncreasePerFloor = 0.05f;
  BalancingBaseFn rarityShiftPerNodeModifier;  // steps of rarity, added
  BalancingBaseFn levelPerNodeModifier;        // factors
  BalancingBaseFn levelPerFloorModifier;
  AssetRef<EncounterFormationConfigV2> encounterFormationConfig;

  // The means of the player's own heroes with the highest levels.
  LabyrinthHeroRating Rate(const HeroManager& heroes) const;

  int32_t GetEnemyLevel(const NodeDifficulty& node) const;
  // How likely a rarity between two steps becomes the lower one.
  float CalculateRarityChance(float averageRarity, int32_t floorNumber) const;
  Rarity GetEnemyBaseRarity(const NodeDifficulty& node, Random& random) const;
  Rarity GetEnemyFusionRarity(const NodeDifficulty& node, Random& random) const;
  BattleEnemyWave GenerateWave(const NodeDifficulty& node, HeroConfigList types, Rarity minimumBaseRarity,
                               Random& random) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  float Shifted(float averageRarity, const NodeDifficulty& node) const;
};

}  // namespace morvane::rules
