#include "rules/modes/battle_generator.h"

#include <algorithm>

#include "foundation/base/log.h"

namespace morvane::rules {

static const Logger kLog("BattleGenerator");

template <class Test>
static std::vector<AssetRef<HeroConfig>> Those(HeroConfigList types, Test test) {
  std::vector<AssetRef<HeroConfig>> found;
  std::ranges::copy_if(types, std::back_inserter(found), [&](const auto& type) { return test(*type); });
  return found;
}

std::vector<AssetRef<HeroConfig>> FindEnemyConfigs(HeroClassType classType, Rarity baseRarity, HeroConfigList types) {
  const std::string rarity(NameOf(baseRarity));
  auto pool = Those(types, [=](const HeroConfig& type) { return type.baseRarity == baseRarity; });
  if (pool.empty()) {
    kLog.Info("Missing BaseRarity: " + rarity + ", try to use below base rarity.");
    pool = Those(types, [=](const HeroConfig& type) { return type.baseRarity <= baseRarity; });
  }
  if (pool.empty()) {
    kLog.Warn("There is no config below BaseRarity: " + rarity);
    return {types.begin(), types.end()};
  }
  auto ofClass = Those(pool, [=](const HeroConfig& type) { return type.classType == classType; });
  if (!ofClass.empty()) return ofClass;
  kLog.Warn("Missing classType: " + std::string(NameOf(classType)) + " BaseRarity: " + rarity);
  return pool;
}

BattleEnemyData GenerateEnemy(HeroClassType classType, Rarity baseRarity, Rarity fusingRarity, int32_t level,
                              bool isBoss, HeroConfigList types, Random& random) {
  const auto candidates = FindEnemyConfigs(classType, baseRarity, types);
  const HeroConfig& type = *candidates.at(static_cast<size_t>(random.Below(static_cast<int32_t>(candidates.size()))));
  return {random.Guid(), type.heroId, fusingRarity, level, isBoss};
}

BattleEnemyWave GenerateWave(const WaveRecipe& recipe, Random& random) {
  BattleEnemyWave wave;
  if (recipe.types.empty()) return wave;
  const std::vector<HeroClassType> classes = recipe.formation.RollRandomClassTypeFormation({}, random);
  for (int32_t slot = 0; slot < recipe.enemyCount; ++slot) {
    const Rarity base = recipe.rollBaseRarity();
    const Rarity fusing = std::max(base, recipe.rollFusingRarity());
    wave.data.push_back(
        GenerateEnemy(classes.at(static_cast<size_t>(slot)), base, fusing, recipe.level, false, recipe.types, random));
  }
  return wave;
}

Waves ToWaves(const std::vector<BattleEnemyWave>& stored, const Characters& characters) {
  Waves waves;
  for (const BattleEnemyWave& wave : stored) {
    EncounterFormation formation;
    for (const BattleEnemyData& enemy : wave.data) {
      if (const HeroConfig* type = characters.Find(enemy.heroId)) {
        formation.push_back({enemy.entityId, type, enemy.level, enemy.rarity, enemy.isBoss});
      } else {
        kLog.Warn("There is no hero type " + enemy.heroId + " any more.");
      }
    }
    if (!formation.empty()) waves.push_back(std::move(formation));
  }
  return waves;
}

}  // namespace morvane::rules
