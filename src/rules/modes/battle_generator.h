#pragma once
// Enemies that no designer has placed: the labyrinth and the hunt roll theirs, and differ only in how rare they are.
#include <functional>
#include <string>

#include "rules/battle/config/encounter.h"
#include "rules/heroes/characters.h"

namespace morvane::rules {

struct WaveRecipe {
  HeroConfigList types;  // who may appear
  const EncounterFormationConfigV2& formation;
  int32_t enemyCount = 3;  // the formation has at least as many slots
  int32_t level = 1;
  std::function<Rarity()> rollBaseRarity;    // chooses the type
  std::function<Rarity()> rollFusingRarity;  // how rare this one is, but never less than the base rarity
};

// Empty when there are no types.
BattleEnemyWave GenerateWave(const WaveRecipe& recipe, Random& random);
// There must be a type.
BattleEnemyData GenerateEnemy(HeroClassType classType, Rarity baseRarity, Rarity fusingRarity, int32_t level,
                              bool isBoss, HeroConfigList types, Random& random);
// The types of that class and rarity. Where there are none, the nearest that there are, and a warning.
std::vector<AssetRef<HeroConfig>> FindEnemyConfigs(HeroClassType classType, Rarity baseRarity, HeroConfigList types);

// As a battle takes them. Each enemy keeps its id, under which its wounds are stored. Types that the content no longer
// knows are left out, and so are waves without anybody.
Waves ToWaves(const std::vector<BattleEnemyWave>& stored, const Characters& characters);

}  // namespace morvane::rules
