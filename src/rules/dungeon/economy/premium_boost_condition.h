#pragma once
// Holds when the player owns all of these boosts.
#include <vector>

#include "foundation/flow/condition.h"
#include "gamestate/tables/premium_products.h"

namespace morvane::rules {

class PremiumBoostCondition final : public ICondition {
 public:
  BooleanComparator comp = BooleanComparator::isTrue;
  std::vector<PremiumBoostType> premiumBoosts;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
