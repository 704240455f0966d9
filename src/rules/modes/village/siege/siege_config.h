#pragma once
// The siege as designers write it: a ladder of battles in campaigns, and the experience that each rung earns by itself.
#include <vector>

#include "foundation/time/timing.h"
#include "gamestate/rewards/amounts.h"
#include "gamestate/rewards/reward_config.h"
#include "rules/battle/config/encounter.h"

namespace morvane::engine {
class PlaceMark;
}

namespace morvane::rules {

// Both count from 1. Level 0 is the foot of the ladder, where nothing is won yet.
struct SiegeRung {
  int32_t campaign = 1;
  int32_t level = 0;
  bool operator==(const SiegeRung&) const = default;
};

// A section of the main configuration.
struct VillageSiegeConfig final : Asset {
  struct RewardEntry {
    SiegeRung rung;
    std::vector<ItemReward> itemRewards;
    void Serialize(Archive& ar);
  };
  TemplateRef<engine::PlaceMark> battleScene;
  MVTimeSpan xpMaximumDuration;                                                // how long experience piles up
  BalancingBaseFn xpIncomeFn;                                                  // a minute, by the battles won
  std::vector<AssetRef<SequentialEncounterConfig>> sequentialEncounterConfig;  // the campaigns
  std::vector<RewardEntry> rewardEntries;                                      // what single rungs bring on top
  int32_t premiumCollectCost = 0;
  MVTimeSpan premiumCollectDuration;

  int32_t LevelCount(int32_t campaign) const;  // 0 when there is no such campaign
  bool HasRung(SiegeRung rung) const { return rung.level >= 1 && rung.level <= LevelCount(rung.campaign); }
  int32_t GetTotalWonMatches(SiegeRung reached) const;
  double GetXpIncomePerMinute(SiegeRung reached) const { return xpIncomeFn.GetValue(GetTotalWonMatches(reached)); }
  std::vector<ItemAmount> GetItemRewards(SiegeRung rung) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
