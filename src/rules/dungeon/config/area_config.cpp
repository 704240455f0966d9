#include "rules/dungeon/config/area_config.h"

#include "foundation/content/problems.h"
#include "gamestate/tables/gear_config.h"

namespace morvane::rules {

// ---- cost and income

double DungeonAreaCostAndProductionBalancing::GetIncome(int32_t level, int32_t battleLevel) const {
  if (level <= 0) return 0;
  const double income = incomeFn.GetValue(level);
  return battleIncomeMultiplier ? income * battleIncomeMultiplier->multiplierFn.GetCumulativeMultiplier(battleLevel)
                                : income;
}

static double GetNextStep(const FnMultiplierList& steps, int32_t level) {
  return steps.GetMultiplier(steps.GetNextMultiplierLevel(level));
}
double DungeonAreaCostAndProductionBalancing::GetNextIncomeMultiplier(int32_t level) const {
  return GetNextStep(incomeFn.multipliers, level);
}
double DungeonAreaCostAndProductionBalancing::GetNextBattleMultiplier(int32_t battleLevel) const {
  return battleIncomeMultiplier ? GetNextStep(battleIncomeMultiplier->multiplierFn, battleLevel) : 1;
}

void DungeonAreaCostAndProductionBalancing::Serialize(Archive& ar) {
  ar("costFn", costFn);
  ar("incomeFn", incomeFn);
  ar.Optional("battleIncomeMultiplier", battleIncomeMultiplier);
}

// ---- the area

void DungeonAreaBalancing::RewardEntry::Serialize(Archive& ar) {
  ar("level", level);
  ar("itemRewards", itemRewards);
  ar("hasForcedGearRewards", hasForcedGearRewards);
  ar("gearRewards", gearRewards);
}

const DungeonAreaBalancing::RewardEntry* DungeonAreaBalancing::GetRewardEntry(int32_t level) const {
  const auto found = std::ranges::find(rewardEntries, level, &RewardEntry::level);
  return found == rewardEntries.end() ? nullptr : &*found;
}

void DungeonAreaBalancing::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar("rewardTimeIntervalSeconds", rewardTimeIntervalSeconds);
  ar("costAndProductionBalancing", costAndProductionBalancing);
  ar("costMultiplier", costMultiplier);
  ar("maxLevel", maxLevel);
  ar("hasKey", hasKey);
  ar("keyAtLevel", keyAtLevel);
  ar("hasMapPiece", hasMapPiece);
  ar("mapPieceAtLevel", mapPieceAtLevel);
  ar("milestoneAsset", milestoneAsset);
  ar("sequentialEncounterConfig", sequentialEncounterConfig);
  ar("rewardEntries", rewardEntries);
}

void DungeonAreaBalancing::Check(Problems& problems) const {
  if (!(rewardTimeIntervalSeconds > 0)) problems.Add("rewardTimeIntervalSeconds", "must be above 0");
  if (maxLevel < 1) problems.Add("maxLevel", "must be at least 1");
  if (keyAtLevel > maxLevel) problems.Add("keyAtLevel", "is above maxLevel");
  if (mapPieceAtLevel > maxLevel) problems.Add("mapPieceAtLevel", "is above maxLevel");
  if (!milestoneAsset || !sequentialEncounterConfig) return;

  if (Milestones().GetNextMilestone(maxLevel) < 0) {
    return problems.Add("maxLevel", "must lie below the last of " + milestoneAsset->name);
  }
  const int32_t battles = GetMaximumStages() + 1;
  if (sequentialEncounterConfig->ConfiguredEncounterCount() < battles) {
    problems.Add("sequentialEncounterConfig", "There are not enough milestone battles: " + std::to_string(battles) +
                                                  " are needed, one for each milestone up to maxLevel");
  }
}

}  // namespace morvane::rules
