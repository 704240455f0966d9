#pragma once
// Whom a battle is fought against: waves of enemies, written by designers or put together from what the encounter says.
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "foundation/base/random.h"
#include "foundation/content/curve.h"
#include "rules/battle/config/hero_config.h"

namespace morvane::rules {

using HeroConfigList = std::span<const AssetRef<HeroConfig>>;

// One enemy.
struct HeroConfigAndDb {
  std::string id;  // only when its health is remembered after the battle
  AssetRef<HeroConfig> config;
  int32_t level = 0;                // 0: that of the encounter
  Rarity rarity = Rarity::Unknown;  // unknown: that of its kind
  bool isBoss = false;

  HeroConfigAndDb Completed(int32_t encounterLevel) const;
  HeroData CreateHeroData(Random& random) const;  // with a new id if there is none
  std::shared_ptr<BattleEntity> CreateBattleEntity(const BattleTables& tables) const;
  double GetPower(const BattleTables& tables) const;
  void Serialize(Archive& ar);
};

// One wave in the order of its slots, and the waves in the order in which they are fought.
using EncounterFormation = std::vector<HeroConfigAndDb>;
using Waves = std::vector<EncounterFormation>;

// Slots without a kind stay empty, so that the others keep their places.
std::vector<std::shared_ptr<BattleEntity>> CreateBattleEntities(const EncounterFormation& formation,
                                                                const BattleTables& tables);
double GetPower(const EncounterFormation& formation, const BattleTables& tables);
bool IsCleared(const EncounterFormation& formation, const std::vector<HeroStateData>& heroStates);

int32_t AverageLevel(const Waves& waves);
void RemoveClearedWaves(Waves& waves, const std::vector<HeroStateData>& heroStates);
std::vector<HeroConfigAndDb> GetAllValidHeroConfigAndDbs(const Waves& waves);

// Which classes stand in which slot, by tickets: "- {Guardian: 3, Warrior: 2}".
struct EncounterFormationConfigV2 final : Asset {
  struct ClassProbabilityItem {
    HeroClassType classType = HeroClassType::Unknown;
    int32_t tickets = 0;
    void Serialize(Archive& ar);
  };
  using Slot = std::vector<ClassProbabilityItem>;
  std::vector<Slot> formationList;

  std::vector<HeroClassType> RequiredClassTypes() const;
  // One for each slot; `Unknown` where all are excluded.
  std::vector<HeroClassType> RollRandomClassTypeFormation(std::span<const HeroClassType> exclude, Random& random) const;
  void Serialize(Archive& ar) override;
};

// All kinds with any of the tags that appear at this level, once for each rarity that they have there.
std::vector<HeroConfigAndDb> FilterByTagAndLevel(HeroConfigList enemies, std::span<const FilterOptionTag> tags,
                                                 int32_t level);
EncounterFormation CreateFormation(const EncounterFormationConfigV2& setup, HeroConfigList enemies,
                                   std::span<const FilterOptionTag> tags, int32_t level, Random& random);

// The battles of an area or a path, one milestone after the other.
struct SequentialEncounterConfig final : Asset {
  struct Milestone {
    int32_t waves = 3;
    bool hasBossWave = false;
    EncounterFormation waveFormation;  // when it is not written, it is put together by the setup, always the same
    EncounterFormation bossFormation;
    void Serialize(Archive& ar);
  };
  std::vector<FilterOptionTag> encounterTags;
  AssetRef<EncounterFormationConfigV2> formationSetup;
  BalancingBaseFn levelCurve;
  std::vector<Milestone> milestoneList;

  int32_t ConfiguredEncounterCount() const { return static_cast<int32_t>(milestoneList.size()); }
  int32_t GetLevelForMilestone(int32_t index) const;
  // The waves of a milestone, the boss last. `enemies` is the list of the main configuration.
  Waves GetWaves(int32_t index, HeroConfigList enemies) const;
  double GetPower(int32_t index, HeroConfigList enemies, const BattleTables& tables) const;

  // Reports milestones that the setup cannot fill.
  void CheckForMissingEnemyTypes(HeroConfigList enemies, Problems& problems) const;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
