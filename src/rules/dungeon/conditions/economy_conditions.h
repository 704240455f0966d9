#pragma once
// How things stand in the dungeon in which the player is: what he can pay, and where crystals jam. None of them holds
// outside the main scene.
//
//   - CanUpgradeWisps: 3
//   - DungeonBottleneckCondition: Wisps
#include "foundation/flow/plain_condition.h"
#include "rules/dungeon/economy/income.h"

namespace morvane::rules {

// So many upgrades in a row are possible, and the cash pays for all of them.
class CanUpgradeCondition : public ICondition {
 public:
  int32_t numberOfUpgrades = 1;
  void Serialize(Archive& ar) override;
};
class CanUpgradeCrystal final : public CanUpgradeCondition {
 public:
  bool Evaluate() override;
};
class CanUpgradeWisps final : public CanUpgradeCondition {
 public:
  bool Evaluate() override;
};
class CanUpgradeCrystalAndWisps final : public CanUpgradeCondition {
 public:
  bool Evaluate() override;
};

// The largest pile of all areas, compared with so many loads of a wisp.
class DungeonAreaCrystalPileSizeCondition final : public ICondition {
 public:
  double wispCarryMultiplier = 0;
  NumericComparator comparator = NumericComparator::less;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// What waits at the fountain, compared with so many of its conversions.
class DungeonCrystalConverterPileSizeCondition final : public ICondition {
 public:
  double conversionAmountMultiplier = 0;
  NumericComparator comparator = NumericComparator::less;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

class DungeonBottleneckCondition final : public ICondition {
 public:
  BottleneckType bottleneckType = BottleneckType::Battles;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

class DungeonEfficiencyCondition final : public ICondition {
 public:
  BottleneckType bottleneckType = BottleneckType::Battles;
  float threshold = 0;
  NumericComparator comp = NumericComparator::less;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
