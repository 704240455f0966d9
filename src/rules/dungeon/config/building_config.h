#pragma once
// The wisps and the fountain as designers write them. All dungeons share them; each has a highest level of its own.
#include <string>
#include <string_view>
#include <vector>

#include "foundation/content/curve.h"
#include "rules/dungeon/config/milestones.h"

namespace morvane::rules {

struct BuildingConfig : Asset {
  struct MaxLevelItem {
    std::string locationId;
    std::string dungeonId;
    int32_t maxLevel = 0;
    void Serialize(Archive& ar);
  };
  AssetRef<MilestoneAsset> milestones;
  BalancingBaseFn costFn;
  BalancingBaseFn costFnV2;  // the server may choose it
  std::vector<MaxLevelItem> maxLevelList;

  const MilestoneAsset& Milestones() const { return MilestonesOf(milestones); }
  int32_t GetMaxLevel(std::string_view locationId, std::string_view dungeonId) const;  // 0 when it is not listed

 protected:
  void CheckLevels(Problems& problems, const char* milestonesField) const;
};

// Wisps carry the crystals of the areas to the fountain.
struct WispConfig final : BuildingConfig {
  BalancingBaseFn countFn;      // how many there are
  BalancingBaseFn speedFn;      // seconds from an area to the fountain, or back
  BalancingBaseFn loadSpeedFn;  // seconds at an area
  BalancingBaseFn capacityFn;   // crystals that one carries

  int32_t GetCount(int32_t level) const { return ToInt(countFn.GetValue(level)); }
  float GetSpeedInSeconds(int32_t level) const { return static_cast<float>(speedFn.GetValue(level)); }
  float GetLoadSpeedInSeconds(int32_t level) const { return static_cast<float>(loadSpeedFn.GetValue(level)); }
  double GetInventoryCapacity(int32_t level) const { return capacityFn.GetValue(level); }
  double GetSingleWispCarryPerMinute(int32_t level) const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// The fountain turns crystals into cash.
struct CrystalConfig final : BuildingConfig {
  BalancingBaseFn conversionTimeSecondsFn;
  BalancingBaseFn conversionAmountFn;  // crystals for each conversion
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
