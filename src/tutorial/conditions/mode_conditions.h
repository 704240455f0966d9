#pragma once
// How things stand with the daily gems, the siege, the hunt and the labyrinth.
#include "foundation/flow/plain_condition.h"

namespace morvane::rules {
struct LabyrinthInstanceConfig;
class VillageHunt;
}  // namespace morvane::rules

namespace morvane::tutorial {

class CanWatchFreeGemsCondition final : public PlainCondition {
 public:
  bool Evaluate() override;
};

class VillageSiegeXpFullCondition final : public PlainCondition {
 public:
  bool Evaluate() override;
};

class HuntCondition : public ICondition {
 public:
  BooleanComparator comparator = BooleanComparator::isTrue;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;

 protected:
  virtual bool Holds(const VillageHunt& hunt) const = 0;
};
class VillageSiegeHuntEnabledCondition final : public HuntCondition {
  bool Holds(const VillageHunt& hunt) const override;
};
class VillageSiegeHuntUnlockedCondition final : public HuntCondition {
  bool Holds(const VillageHunt& hunt) const override;
};
class VillageSiegeStaminaFullCondition final : public HuntCondition {
  bool Holds(const VillageHunt& hunt) const override;
};

// The labyrinth is open, and no run of `instanceConfig` can be continued.
class LabyrinthResetOrUnlockedCondition final : public ICondition {
 public:
  AssetRef<LabyrinthInstanceConfig> instanceConfig;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::tutorial
