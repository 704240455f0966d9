#pragma once
// Levels at which something happens, in rising order: "milestoneList: [0, 10, 25, 50]".
#include <vector>

#include "foundation/storage/archive.h"

namespace morvane::rules {

struct MilestoneAsset final : Asset {
  std::vector<int32_t> milestoneList;

  bool IsMilestone(int32_t level) const;
  int32_t GetNextMilestone(int32_t level) const;     // the first above that level; -1 when there is none
  int32_t GetCurrentMilestone(int32_t level) const;  // the last up to that level; 0 below the first, -1 without any
  int32_t GetCurrentMilestoneIndex(int32_t level) const;  // of that one; -1 below the first
  // A stage lasts from one milestone to the next: there is none below the first, nor from the last on. -1 then.
  int32_t GetCurrentStage(int32_t level) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// Of a reference that may be missing: no milestones at all.
const MilestoneAsset& MilestonesOf(const AssetRef<MilestoneAsset>& milestones);

}  // namespace morvane::rules
