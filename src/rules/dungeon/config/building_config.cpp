#include "rules/dungeon/config/building_config.h"

#include "foundation/content/problems.h"

namespace morvane::rules {

void BuildingConfig::MaxLevelItem::Serialize(Archive& ar) {
  ar("locationId", locationId);
  ar("dungeonId", dungeonId);
  ar("maxLevel", maxLevel);
}

int32_t BuildingConfig::GetMaxLevel(std::string_view locationId, std::string_view dungeonId) const {
  for (const MaxLevelItem& item : maxLevelList) {
    if (item.locationId == locationId && item.dungeonId == dungeonId) return item.maxLevel;
  }
  return 0;
}

void BuildingConfig::CheckLevels(Problems& problems, const char* milestonesField) const {
  for (const MaxLevelItem& item : maxLevelList) {
    if (milestones && !milestones->IsMilestone(item.maxLevel)) {
      problems.Add(milestonesField, "lacks " + std::to_string(item.maxLevel) + ", the highest level in " +
                                        item.dungeonId + ": reaching it would go unnoticed");
    }
  }
}

double WispConfig::GetSingleWispCarryPerMinute(int32_t level) const {
  const float flight = GetSpeedInSeconds(level);
  const float trips = 60 / ((flight + flight) + GetLoadSpeedInSeconds(level));
  return capacityFn.GetValue(level) * double{trips};
}
void WispConfig::Serialize(Archive& ar) {
  ar("wispMilestones", milestones);
  ar("countFn", countFn);
  ar("speedFn", speedFn);
  ar("loadSpeedFn", loadSpeedFn);
  ar("capacityFn", capacityFn);
  ar("upgradeCostFn", costFn);
  ar("upgradeCostFnV2", costFnV2);
  ar("maxLevelList", maxLevelList);
}
void WispConfig::Check(Problems& problems) const {
  CheckLevels(problems, "wispMilestones");
  if (!(speedFn.GetValue(1) > 0)) problems.Add("speedFn", "must be above 0");
  if (GetCount(1) < 1) problems.Add("countFn", "there must be a wisp at level 1");
}

void CrystalConfig::Serialize(Archive& ar) {
  ar("crystalMilestones", milestones);
  ar("conversionTimeSecondsFn", conversionTimeSecondsFn);
  ar("conversionAmountFn", conversionAmountFn);
  ar("crystalUpgradeCostFn", costFn);
  ar("crystalUpgradeCostFnV2", costFnV2);
  ar("maxLevelList", maxLevelList);
}
void CrystalConfig::Check(Problems& problems) const {
  CheckLevels(problems, "crystalMilestones");
  if (!(conversionTimeSecondsFn.GetValue(1) > 0)) problems.Add("conversionTimeSecondsFn", "must be above 0");
}

}  // namespace morvane::rules
