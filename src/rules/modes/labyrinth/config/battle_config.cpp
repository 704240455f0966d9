#include "rules/modes/labyrinth/config/battle_config.h"

#include <algorithm>
#include <cmath>

#include "foundation/base/to_int.h"
#include "foundation/content/problems.h"

namespace morvane::rules {

LabyrinthHeroRating LabyrinthBattleConfig::Rate(const HeroManager& heroes) const {
  HeroList best = heroes.GetAvailableHeroes();
  std::ranges::stable_sort(best, std::greater(), [](const HeroRef& hero) { return hero->level; });
  best.resize(std::min(best.size(), static_cast<size_t>(std::max(numberOfHeroesCheckedForRating, 0))));
  if (best.empty()) return {1, 1, 1};
  const auto mean = [&best](auto number) {
    float sum = 0;
    for (const HeroRef& hero : best) sum += static_cast<float>(number(*hero));
    return sum / static_cast<float>(best.size());
  };
  return {mean([](const HeroData& hero) { return hero.level; }),
          mean([&](const HeroData& hero) { return static_cast<int32_t>(heroes.GetType(hero)->baseRarity); }),
          mean([](const HeroData& hero) { return static_cast<int32_t>(hero.rarity); })};
}

int32_t LabyrinthBattleConfig::GetEnemyLevel(const NodeDifficulty& node) const {
  return ToInt(std::max(1.0, levelPerNodeModifier.GetValue(node.nodeNumber) * node.rating.averageLevel *
                                 levelPerFloorModifier.GetValue(node.floorNumber)));
}

// ---- rarities

float LabyrinthBattleConfig::CalculateRarityChance(float averageRarity, int32_t floorNumber) const {
  return std::trunc(averageRarity) - averageRarity + 1 - rarityChanceIncreasePerFloor * static_cast<float>(floorNumber);
}

float LabyrinthBattleConfig::Shifted(float averageRarity, const NodeDifficulty& node) const {
  return averageRarity + static_cast<float>(rarityShiftPerNodeModifier.GetValue(node.nodeNumber));
}

// A stored rating may hold any number.
static int32_t WholeSteps(float rarity) { return std::min(ToInt(rarity), static_cast<int32_t>(Rarity::MythicalPlus)); }

Rarity LabyrinthBattleConfig::GetEnemyBaseRarity(const NodeDifficulty& node, Random& random) const {
  const float rarity = Shifted(node.rating.averageBaseRarity, node);
  const auto lower = static_cast<int32_t>(ToBaseRarity(static_cast<Rarity>(WholeSteps(rarity))));
  const bool stays = random.Unit() <= CalculateRarityChance(rarity, node.floorNumber);
  return ConvertToValidRarity(static_cast<Rarity>(stays ? lower : lower + 2));
}

Rarity LabyrinthBattleConfig::GetEnemyFusionRarity(const NodeDifficulty& node, Random& random) const {
  const float rarity = Shifted(node.rating.averageFusionRarity, node);
  const bool stays = random.Unit() <= CalculateRarityChance(rarity, node.floorNumber);
  return ConvertToValidRarity(static_cast<Rarity>(WholeSteps(rarity) + (stays ? 0 : 1)));
}

BattleEnemyWave LabyrinthBattleConfig::GenerateWave(const NodeDifficulty& node, HeroConfigList types,
                                                    Rarity minimumBaseRarity, Random& random) const {
  return rules::GenerateWave(
      {.types = types,
       .formation = *encounterFormationConfig,
       .enemyCount = kEnemiesPerWave,
       .level = GetEnemyLevel(node),
       .rollBaseRarity = [&] { return std::max(minimumBaseRarity, GetEnemyBaseRarity(node, random)); },
       .rollFusingRarity = [&] { return GetEnemyFusionRarity(node, random); }},
      random);
}

// ---- content

void LabyrinthBattleConfig::Serialize(Archive& ar) {
  ar("numberOfHeroesCheckedForRating", numberOfHeroesCheckedForRating);
  ar("rarityChanceIncreasePerFloor", rarityChanceIncreasePerFloor);
  ar("rarityShiftPerNodeModifier", rarityShiftPerNodeModifier);
  ar("levelPerNodeModifier", levelPerNodeModifier);
  ar("levelPerFloorModifier", levelPerFloorModifier);
  ar("encounterFormationConfig", encounterFormationConfig);
}

void LabyrinthBattleConfig::Check(Problems& problems) const {
  if (numberOfHeroesCheckedForRating < 1) problems.Add("numberOfHeroesCheckedForRating", "must be above 0");
  if (encounterFormationConfig && std::ssize(encounterFormationConfig->formationList) < kEnemiesPerWave) {
    problems.Add("encounterFormationConfig", "needs a slot for each of the three enemies of a wave");
  }
}

}  // namespace morvane::rules
