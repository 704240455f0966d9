#pragma once
// What it costs to level a hero, how heroes are fused, and what a dismissed one leaves.
#include <vector>

#include "foundation/content/asset.h"
#include "foundation/content/curve.h"
#include "rules/heroes/fusing/fusing_config.h"

namespace morvane::rules {

struct HeroDismissConfig {
  int32_t dustPerCommonHero = 0;
  float xpAndValorCompensationMultiplier = 1;  // of what was spent on levelling them
  void Serialize(Archive& ar);
};

struct HeroManagementConfig final : Asset {
  BalancingBaseFn heroUpgradeXpCostFn;     // by the level that the hero has
  BalancingBaseFn heroUpgradeValorCostFn;  // the same; only the way to a milestone costs valor
  std::vector<int32_t> heroMilestoneList;
  HeroFusingConfig heroFusingConfig;
  HeroDismissConfig heroDismissConfig;

  bool IsMilestone(int32_t level) const;
  double GetUpgradeXpCost(int32_t level) const;
  double GetUpgradeValorCost(int32_t level) const;  // if the next level is a milestone
  double GetDueValorCost(int32_t level) const { return IsMilestone(level + 1) ? GetUpgradeValorCost(level) : 0; }
  // From level 1 to this one.
  double GetAccumulatedXpCost(int32_t level) const;
  double GetAccumulatedValorCost(int32_t level) const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
