#pragma once
// The wisps and the fountain of one dungeon.
#include "rules/dungeon/config/building_config.h"
#include "rules/dungeon/economy/upgradable.h"

namespace morvane::rules {

class Wisps final : public Upgradable {
 public:
  explicit Wisps(Dungeon& owner);
  const WispConfig& config;

  int32_t MaxLevel() const override;
  const MilestoneAsset& Milestones() const override { return config.Milestones(); }

  // `boost` brings more wisps. The functions without it take the present boost.
  int32_t GetCount() const { return config.GetCount(Level()); }
  int32_t GetBoostCount(double boost) const;
  int32_t GetBoostCount() const;
  int32_t GetTotalCount() const { return GetCount() + GetBoostCount(); }
  double GetCarryPerMinute(double boost) const;  // of all

  double GetNextCapacityMultiplier() const;  // at the next milestone
  bool NextMilestoneHasNewWisp() const;

 private:
  int32_t StoredLevel() const override;
  Transaction Store(const Taps& taps, double balance) const override;
  std::string MilestoneEvent() const override;
  const BalancingBaseFn& CostFn() const override;
  double CostFactor() const override;
};

class Fountain final : public Upgradable {
 public:
  explicit Fountain(Dungeon& owner);
  const CrystalConfig& config;

  double Crystals() const;  // that wait there

  int32_t MaxLevel() const override;
  const MilestoneAsset& Milestones() const override { return config.Milestones(); }

  // `boost` speeds conversions up. The functions without it take the present boost.
  double GetConversionDuration(double boost) const { return GetConversionDuration(Level(), boost); }  // in seconds
  double GetConversionDuration() const;
  double GetConversionAmount() const { return GetConversionAmount(Level()); }
  double GetConversionAmount(int32_t level) const;
  double GetConversionAmountPerMinute(int32_t level, double boost) const;
  double GetNextConversionMultiplier() const;

 private:
  double GetConversionDuration(int32_t level, double boost) const;
  int32_t StoredLevel() const override;
  Transaction Store(const Taps& taps, double balance) const override;
  std::string MilestoneEvent() const override;
  const BalancingBaseFn& CostFn() const override;
  double CostFactor() const override;
};

}  // namespace morvane::rules
