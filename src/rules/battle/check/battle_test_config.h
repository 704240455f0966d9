#pragma once
// A battle that designers write to prove something: these heroes must beat these enemies. The content check fights it.
#include <cstdint>
#include <memory>
#include <vector>

#include "rules/battle/config/encounter.h"
#include "rules/battle/modifiers/modifier.h"

namespace morvane::rules {

struct BattleTestConfig final : Asset {
  struct Spawn {
    float x = 0;
    float y = 0;
    void Serialize(Archive& ar);
  };
  std::vector<Spawn> team0Spawns = {{8, 0}, {6, -2}, {6, 2}};
  std::vector<Spawn> team1Spawns = {{0, 0}, {-2, -2}, {-2, 2}};
  int32_t seed = 0;
  int32_t level = 1;  // of all who have none of their own
  EncounterFormation team0;
  EncounterFormation team1;
  std::vector<AssetRef<AbstractBattleModifierConfig>> team0BattleModifier;
  AssetRef<HeroTables> heroTables;

  // Not started yet.
  std::unique_ptr<BattleSimulation> CreateSimulation(const BattleTables& tables) const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  void Add(BattleSimulation& battle, const EncounterFormation& team, int32_t teamId,
           const std::vector<Spawn>& spawns) const;
};

}  // namespace morvane::rules
