#include "rules/modes/village/hunt/hunt_encounter.h"

#include "foundation/content/problems.h"
#include "rules/modes/battle_generator.h"

namespace morvane::rules {

Rarity RollRandom(const std::vector<RarityWithTicket>& chances, Random& random) {
  if (chances.empty()) return Rarity::Unknown;
  std::vector<int32_t> tickets;
  for (const RarityWithTicket& chance : chances) tickets.push_back(chance.tickets);
  const int32_t drawn = random.Draw(tickets);
  return (drawn < 0 ? chances.back() : chances[static_cast<size_t>(drawn)]).rarity;
}

std::vector<Rarity> GetRarities(const std::vector<RarityWithTicket>& chances) {
  std::vector<Rarity> rarities;
  for (const RarityWithTicket& chance : chances) rarities.push_back(chance.rarity);
  return rarities;
}

Waves HuntEncounterBalance::GenerateWaves(int32_t count, const Characters& characters, Random& random) const {
  const HeroFilter prey = GetHeroFilter();
  const WaveRecipe recipe{.types = prey.Get(),
                          .formation = *encounterFormationConfig,
                          .enemyCount = kEnemiesOfAWave,
                          .level = targetLevel,
                          .rollBaseRarity = [&] { return ToBaseRarity(RollRandom(rarityChances, random)); },
                          .rollFusingRarity = [&] { return RollRandom(fusingRarityChances, random); }};
  std::vector<BattleEnemyWave> waves;
  for (int32_t i = 0; i < count; ++i) waves.push_back(GenerateWave(recipe, random));
  return ToWaves(waves, characters);
}

void RarityWithTicket::Serialize(Archive& ar) {
  ar("rarity", rarity);
  ar("tickets", tickets);
}

void HuntEncounterBalance::Serialize(Archive& ar) {
  ar("targetLevel", targetLevel);
  ar("rarityChances", rarityChances);
  ar("fusingRarityChances", fusingRarityChances);
  ar("encounterFormationConfig", encounterFormationConfig);
  ar("heroFilterAsset", heroFilterAsset);
}

void HuntEncounterBalance::Check(Problems& problems) const {
  if (targetLevel < 1) problems.Add("targetLevel", "must be above 0");
  if (rarityChances.empty()) problems.Add("rarityChances", "names no rarity");
  if (encounterFormationConfig && std::ssize(encounterFormationConfig->formationList) < kEnemiesOfAWave) {
    problems.Add("encounterFormationConfig", "needs a slot for each of three enemies");
  }
  if (heroFilterAsset && GetHeroFilter().Get().empty()) problems.Add("heroFilterAsset", "leaves nobody to hunt");
}

}  // namespace morvane::rules
