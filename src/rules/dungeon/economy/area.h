#pragma once
// An area of a dungeon with the player's progress in it. Its idle battle piles up crystals.
#include <string>

#include "rules/dungeon/config/area_config.h"
#include "rules/dungeon/economy/upgradable.h"

namespace morvane::rules {

class DungeonArea final : public Upgradable {
 public:
  DungeonArea(Dungeon& owner, const DungeonAreaBalancing& balancing, int32_t position);

  const DungeonAreaBalancing& config;
  const int32_t index;  // also how many keys open it

  const std::string& Id() const { return config.id; }
  std::string Name() const;  // "Area 2"
  const LocationDungeonArea& Db() const;
  bool IsUnlocked() const;
  double Crystals() const;  // that lie there

  int32_t MaxLevel() const override { return config.maxLevel; }
  const MilestoneAsset& Milestones() const override { return config.Milestones(); }

  // ---- income. `boost` speeds battles up. The functions without it take the present boost.
  double GetIntervalInSeconds(double boost) const { return config.rewardTimeIntervalSeconds / boost; }
  double GetIntervalInSeconds() const;
  double GetIncomePerInterval(int32_t level, int32_t battleLevel) const;
  double GetIncomePerInterval() const { return GetIncomePerInterval(Level(), BattleLevel()); }
  double GetIncomePerMinute(double boost) const { return GetIncomePerInterval() * 60 / GetIntervalInSeconds(boost); }
  double GetIncomePerMinute() const { return GetIncomePerInterval() * 60 / GetIntervalInSeconds(); }
  double GetNextIncomeMultiplier() const;  // that the next milestone brings by itself
  double GetNextBattleMultiplier() const;  // that the next won battle brings

  // ---- battles: each milestone that the level reaches opens one
  int32_t BattleLevel() const;  // the milestone of the last one that was won; -1 before the very first
  int32_t NextBattle() const { return Milestones().GetNextMilestone(BattleLevel()); }  // its milestone, or -1
  int32_t Stage() const { return Milestones().GetCurrentStage(BattleLevel()); }
  std::string StageName() const;  // of the next battle
  bool HasFight() const;
  bool NextBattleHasKey() const;
  bool NextBattleHasMapPiece() const;
  Waves GetMilestoneWaves(int32_t level) const;  // none when there is no battle

 private:
  int32_t StoredLevel() const override;
  Transaction Store(const Taps& taps, double balance) const override;
  std::string MilestoneEvent() const override;
  const BalancingBaseFn& CostFn() const override;
  double CostFactor() const override;
};

}  // namespace morvane::rules
