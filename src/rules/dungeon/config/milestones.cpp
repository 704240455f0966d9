#include "rules/dungeon/config/milestones.h"

#include <algorithm>

#include "foundation/content/problems.h"

namespace morvane::rules {

static size_t CountUpTo(const std::vector<int32_t>& levels, int32_t level) {
  return static_cast<size_t>(std::ranges::find_if(levels, [level](int32_t l) { return l > level; }) - levels.begin());
}

bool MilestoneAsset::IsMilestone(int32_t level) const { return std::ranges::count(milestoneList, level) > 0; }

int32_t MilestoneAsset::GetNextMilestone(int32_t level) const {
  const size_t next = CountUpTo(milestoneList, level);
  return next < milestoneList.size() ? milestoneList[next] : -1;
}
int32_t MilestoneAsset::GetCurrentMilestone(int32_t level) const {
  if (milestoneList.empty()) return -1;
  const size_t reached = CountUpTo(milestoneList, level);
  return reached > 0 ? milestoneList[reached - 1] : 0;
}
int32_t MilestoneAsset::GetCurrentMilestoneIndex(int32_t level) const {
  return static_cast<int32_t>(CountUpTo(milestoneList, level)) - 1;
}
int32_t MilestoneAsset::GetCurrentStage(int32_t level) const {
  const size_t reached = CountUpTo(milestoneList, level);
  return reached < milestoneList.size() ? static_cast<int32_t>(reached) - 1 : -1;
}

void MilestoneAsset::Serialize(Archive& ar) { ar.Main("milestoneList", milestoneList); }

void MilestoneAsset::Check(Problems& problems) const {
  if (milestoneList.empty() || milestoneList.front() != 0) problems.Add("milestoneList", "must begin with 0");
  if (!std::ranges::is_sorted(milestoneList, std::ranges::less_equal())) {
    problems.Add("milestoneList", "must rise from one to the next");
  }
}

const MilestoneAsset& MilestonesOf(const AssetRef<MilestoneAsset>& milestones) {
  static const MilestoneAsset none;
  return milestones ? *milestones : none;
}

}  // namespace morvane::rules
