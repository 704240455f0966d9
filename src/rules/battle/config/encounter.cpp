#include "rules/battle/config/encounter.h"

#include <algorithm>
#include <cmath>

#include "foundation/base/log.h"
#include "foundation/base/to_int.h"
#include "foundation/content/problems.h"
#include "rules/battle/simulation/battle_entity.h"

namespace morvane::rules {

// ---- one enemy

void HeroConfigAndDb::Serialize(Archive& ar) {
  ar.Main("config", config);
  ar("level", level);
  ar("rarity", rarity);
  ar("isBoss", isBoss);
}

HeroConfigAndDb HeroConfigAndDb::Completed(int32_t encounterLevel) const {
  HeroConfigAndDb enemy = *this;
  if (enemy.level == 0) enemy.level = encounterLevel;
  if (enemy.rarity == Rarity::Unknown && config) enemy.rarity = config->baseRarity;
  return enemy;
}
HeroData HeroConfigAndDb::CreateHeroData(Random& random) const {
  return {id.empty() ? random.Guid() : id, config ? config->heroId : "", level, rarity};
}
std::shared_ptr<BattleEntity> HeroConfigAndDb::CreateBattleEntity(const BattleTables& tables) const {
  const auto entity = std::make_shared<BattleEntity>(*config, HeroData(id, config->heroId, level, rarity), tables);
  entity->isBoss = isBoss;
  return entity;
}
double HeroConfigAndDb::GetPower(const BattleTables& tables) const {
  return config ? config->GetPower(HeroData(id, config->heroId, level, rarity), tables) : 0;
}

// ---- waves

std::vector<std::shared_ptr<BattleEntity>> CreateBattleEntities(const EncounterFormation& formation,
                                                                const BattleTables& tables) {
  std::vector<std::shared_ptr<BattleEntity>> entities;
  for (const HeroConfigAndDb& enemy : formation)
    entities.push_back(enemy.config ? enemy.CreateBattleEntity(tables) : nullptr);
  return entities;
}
double GetPower(const EncounterFormation& formation, const BattleTables& tables) {
  double power = 0;
  for (const HeroConfigAndDb& enemy : formation) power += enemy.GetPower(tables);
  return power;
}
bool IsCleared(const EncounterFormation& formation, const std::vector<HeroStateData>& heroStates) {
  return std::ranges::all_of(formation, [&](const HeroConfigAndDb& enemy) { return IsDead(heroStates, enemy.id); });
}

// The mean of the waves' means, halves to the even number.
int32_t AverageLevel(const Waves& waves) {
  float sum = 0;
  int32_t count = 0;
  for (const EncounterFormation& wave : waves) {
    if (wave.empty()) continue;
    int32_t levels = 0;
    for (const HeroConfigAndDb& enemy : wave) levels += enemy.level;
    sum += static_cast<float>(levels) / static_cast<float>(wave.size());
    ++count;
  }
  return count > 0 ? ToInt(std::nearbyint(sum / static_cast<float>(count))) : 0;
}
void RemoveClearedWaves(Waves& waves, const std::vector<HeroStateData>& heroStates) {
  std::erase_if(waves, [&](const EncounterFormation& wave) { return IsCleared(wave, heroStates); });
}
std::vector<HeroConfigAndDb> GetAllValidHeroConfigAndDbs(const Waves& waves) {
  std::vector<HeroConfigAndDb> all;
  for (const EncounterFormation& wave : waves)
    std::ranges::copy_if(wave, std::back_inserter(all),
                         [](const HeroConfigAndDb& enemy) { return bool{enemy.config}; });
  return all;
}

// ---- classes by chance

void EncounterFormationConfigV2::ClassProbabilityItem::Serialize(Archive& ar) {
  ar("classType", classType);
  ar("tickets", tickets);
}
void EncounterFormationConfigV2::Serialize(Archive& ar) { ar.Main("formationList", formationList); }

std::vector<HeroClassType> EncounterFormationConfigV2::RequiredClassTypes() const {
  std::vector<HeroClassType> types;
  for (const Slot& slot : formationList) {
    for (const ClassProbabilityItem& item : slot) {
      if (!std::ranges::count(types, item.classType)) types.push_back(item.classType);
    }
  }
  return types;
}

std::vector<HeroClassType> EncounterFormationConfigV2::RollRandomClassTypeFormation(
    std::span<const HeroClassType> exclude, Random& random) const {
  std::vector<HeroClassType> rolled;
  for (const Slot& slot : formationList) {
    std::vector<int32_t> tickets;
    for (const ClassProbabilityItem& item : slot)
      tickets.push_back(std::ranges::count(exclude, item.classType) ? 0 : item.tickets);
    const int32_t i = random.Draw(tickets);
    rolled.push_back(i < 0 ? HeroClassType::Unknown : slot[static_cast<size_t>(i)].classType);
  }
  return rolled;
}

// ---- a formation by chance

std::vector<HeroConfigAndDb> FilterByTagAndLevel(HeroConfigList enemies, std::span<const FilterOptionTag> tags,
                                                 int32_t level) {
  std::vector<HeroConfigAndDb> found;
  for (const auto& enemy : enemies) {
    if (!enemy->filterOptions.HasAnyTag(tags)) continue;
    for (const auto& appearance : enemy->filterOptions.rarityList) {
      if (appearance.IsWithinLevel(level)) found.push_back({{}, enemy, level, appearance.rarity});
    }
  }
  return found;
}

static std::vector<HeroClassType> FindMissing(const EncounterFormationConfigV2& setup,
                                              const std::vector<HeroConfigAndDb>& candidates) {
  std::vector<HeroClassType> missing = setup.RequiredClassTypes();
  std::erase_if(missing, [&](HeroClassType type) {
    return std::ranges::any_of(candidates, [type](const auto& enemy) { return enemy.config->classType == type; });
  });
  return missing;
}

static const HeroConfigAndDb& SelectHeroDb(HeroClassType type, const std::vector<HeroConfigAndDb>& candidates,
                                           Random& random) {
  std::vector<const HeroConfigAndDb*> eligible;
  for (const HeroConfigAndDb& enemy : candidates) {
    if (type == HeroClassType::Unknown || enemy.config->classType == type) eligible.push_back(&enemy);
  }
  return *eligible[static_cast<size_t>(random.Below(static_cast<int32_t>(eligible.size())))];
}

EncounterFormation CreateFormation(const EncounterFormationConfigV2& setup, HeroConfigList enemies,
                                   std::span<const FilterOptionTag> tags, int32_t level, Random& random) {
  const std::vector<HeroConfigAndDb> candidates = FilterByTagAndLevel(enemies, tags, level);
  if (candidates.empty()) {
    LogPlain(LogSeverity::Error, "There are no enemies who match to filterTags!");
    return {};
  }
  EncounterFormation formation;
  for (const HeroClassType type : setup.RollRandomClassTypeFormation(FindMissing(setup, candidates), random))
    formation.push_back(SelectHeroDb(type, candidates, random));
  return formation;
}

// ---- milestones

void SequentialEncounterConfig::Milestone::Serialize(Archive& ar) {
  ar("waves", waves);
  ar("hasBossWave", hasBossWave);
  ar("waveFormation", waveFormation);
  ar("bossFormation", bossFormation);
}
void SequentialEncounterConfig::Serialize(Archive& ar) {
  ar("encounterTags", encounterTags);
  ar("formationSetup", formationSetup);
  ar("levelCurve", levelCurve);
  ar("milestoneList", milestoneList);
}

int32_t SequentialEncounterConfig::GetLevelForMilestone(int32_t index) const {
  return ToInt(levelCurve.GetValue(index));
}

Waves SequentialEncounterConfig::GetWaves(int32_t index, HeroConfigList enemies) const {
  const Milestone& milestone = milestoneList.at(static_cast<size_t>(index));
  const int32_t level = GetLevelForMilestone(index);
  const auto complete = [&](EncounterFormation formation, uint32_t seed) {
    if (formation.empty()) {
      for (const char c : name) seed = seed * 31 + static_cast<uint8_t>(c);
      Random random(seed * 31 + static_cast<uint32_t>(index));
      formation = CreateFormation(*formationSetup, enemies, encounterTags, level, random);
    }
    for (HeroConfigAndDb& enemy : formation) enemy = enemy.Completed(level);
    return formation;
  };
  Waves waves(static_cast<size_t>(std::max(milestone.waves, 0)), complete(milestone.waveFormation, 0));
  if (milestone.hasBossWave) waves.push_back(complete(milestone.bossFormation, 1));
  return waves;
}

double SequentialEncounterConfig::GetPower(int32_t index, HeroConfigList enemies, const BattleTables& tables) const {
  double power = 0;
  for (const EncounterFormation& wave : GetWaves(index, enemies)) power += rules::GetPower(wave, tables);
  return power;
}

void SequentialEncounterConfig::CheckForMissingEnemyTypes(HeroConfigList enemies, Problems& problems) const {
  if (!formationSetup) return;
  for (int32_t i = 0; i < ConfiguredEncounterCount(); ++i) {
    if (!milestoneList[static_cast<size_t>(i)].waveFormation.empty()) continue;
    const int32_t level = GetLevelForMilestone(i);
    std::string missing;
    for (const HeroClassType type : FindMissing(*formationSetup, FilterByTagAndLevel(enemies, encounterTags, level)))
      missing += "\n" + std::string(NameOf(type)) + " with level " + std::to_string(level);
    if (!missing.empty()) problems.Add("Missing enemy for milestone " + std::to_string(i) + ":" + missing);
  }
}

}  // namespace morvane::rules
