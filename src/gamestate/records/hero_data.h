#pragma once
// Heroes as the database keeps them.
#include <string>
#include <vector>

#include "gamestate/records/gear_data.h"

namespace morvane::gamestate {

// One owned hero.
struct HeroData {
  HeroData() = default;
  HeroData(std::string instanceId, std::string type, int32_t heroLevel, Rarity heroRarity)
      : id(std::move(instanceId)), heroId(std::move(type)), level(heroLevel), rarity(heroRarity) {}

  std::string id;      // of this hero
  std::string heroId;  // the kind of hero
  int32_t level = 0;
  Rarity rarity = Rarity::Unknown;
  std::vector<GearIdentifierData> gear;  // one entry for each slot at most
  bool isSupportHero = false;            // joined for a labyrinth run; not stored

  void SetGear(GearSlotType slot, const std::string& gearId);
  void RemoveGear(const std::string& gearId);
  void RemoveGear(GearSlotType slot);
  const GearIdentifierData* GetGear(GearSlotType slot) const;
  GearSlotType IsEquipped(const std::string& gearId) const;  // the slot, `None` when it is not worn
  void Serialize(Archive& ar);
};

// The health and action points that a hero carries from one battle to the next.
struct HeroStateData {
  std::string id;
  float hp = 0;  // 0 to 1
  int32_t ap = 0;
  void Serialize(Archive& ar);
};

// A hero without an entry is in full health.
float GetHealth(const std::vector<HeroStateData>& states, const std::string& id);
int32_t GetActionPoints(const std::vector<HeroStateData>& states, const std::string& id);
inline bool IsDead(const std::vector<HeroStateData>& states, const std::string& id) {
  return GetHealth(states, id) <= 0;
}

// One enemy of a stored wave.
struct BattleEnemyData {
  std::string entityId;
  std::string heroId;
  Rarity rarity = Rarity::Unknown;
  int32_t level = 0;
  bool isBoss = false;
  void Serialize(Archive& ar);
};

// The enemies of one wave, in the order of their formation.
struct BattleEnemyWave {
  std::vector<BattleEnemyData> data;
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
