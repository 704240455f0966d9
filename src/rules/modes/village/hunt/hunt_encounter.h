#pragma once
// The prey of a hunt. Nobody places it: designers say how strong and how rare it is, and it is rolled.
#include <vector>

#include "rules/battle/config/hero_filter.h"
#include "rules/heroes/characters.h"

namespace morvane::rules {

// "{Common: 3, Rare: 1}"
struct RarityWithTicket {
  Rarity rarity = Rarity::Unknown;
  int32_t tickets = 0;
  void Serialize(Archive& ar);
};
// The last one when nobody has a ticket, `Unknown` of an empty list.
Rarity RollRandom(const std::vector<RarityWithTicket>& chances, Random& random);
std::vector<Rarity> GetRarities(const std::vector<RarityWithTicket>& chances);

// One level.
struct HuntEncounterBalance final : Asset {
  static constexpr int32_t kEnemiesOfAWave = 3;

  int32_t targetLevel = 1;
  std::vector<RarityWithTicket> rarityChances;        // of the kinds that appear
  std::vector<RarityWithTicket> fusingRarityChances;  // of each enemy, who is never less rare than his kind
  AssetRef<EncounterFormationConfigV2> encounterFormationConfig;
  AssetRef<HeroFilterAsset> heroFilterAsset;

  Waves GenerateWaves(int32_t count, const Characters& characters, Random& random) const;
  std::vector<Rarity> GetPossibleBaseRarities() const { return GetRarities(rarityChances); }
  std::vector<Rarity> GetPossibleFuseRarities() const { return GetRarities(fusingRarityChances); }
  HeroFilter GetHeroFilter() const { return HeroFilter(heroFilterAsset->GetHeroConfigs()); }

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// All levels of a hunt, the first one first.
struct VillageSiegeHuntEncounterConfig final : Asset {
  std::vector<AssetRef<HuntEncounterBalance>> encounterBalancing;

  const HuntEncounterBalance& GetBalance(int32_t index) const {
    return *encounterBalancing.at(static_cast<size_t>(index));
  }
  void Serialize(Archive& ar) override { ar.Main("encounterBalancing", encounterBalancing); }
};

}  // namespace morvane::rules
