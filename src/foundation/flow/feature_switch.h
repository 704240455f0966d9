#pragma once
// Designers turn features on and off by conditions.
#include "foundation/flow/condition.h"

namespace morvane::foundation {

struct FeatureSwitchConfig final : Asset {
  bool forceDisable = false;
  ConditionList conditions;
  bool Evaluate() const { return !forceDisable && conditions.Evaluate(); }
  void Serialize(Archive& ar) override;
};

class FeatureSwitchCondition final : public ICondition {
 public:
  BooleanComparator comp = BooleanComparator::isTrue;
  AssetRef<FeatureSwitchConfig> featureSwitch;
  bool Evaluate() override { return Eval(comp, featureSwitch && featureSwitch->Evaluate()); }
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::foundation
