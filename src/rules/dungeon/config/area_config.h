#pragma once
// An area of a dungeon as designers write it: what it costs and earns, and whom the player fights there.
#include <string>
#include <vector>

#include "foundation/content/curve.h"
#include "gamestate/rewards/reward_config.h"
#include "rules/battle/config/encounter.h"
#include "rules/dungeon/config/milestones.h"

namespace morvane::rules {

struct DungeonAreaCostAndProductionBalancing final : Asset {
  BalancingBaseFn costFn;                                  // of the step from a level to the next
  BalancingBaseFn incomeFn;                                // of one interval
  AssetRef<FnMultiplierListAsset> battleIncomeMultiplier;  // what won battles add; may be missing

  double GetIncome(int32_t level, int32_t battleLevel) const;
  // What the next step of each brings, for the player to look forward to.
  double GetNextIncomeMultiplier(int32_t level) const;
  double GetNextBattleMultiplier(int32_t battleLevel) const;
  void Serialize(Archive& ar) override;
};

struct DungeonAreaBalancing final : Asset {
  // What the battle of one milestone gives besides the usual.
  struct RewardEntry {
    int32_t level = 0;
    std::vector<ItemReward> itemRewards;
    bool hasForcedGearRewards = false;  // then the gear below comes in place of what the battle may drop
    std::vector<AssetRef<GearItemConfig>> gearRewards;
    void Serialize(Archive& ar);
  };

  std::string id;
  float rewardTimeIntervalSeconds = 0;
  AssetRef<DungeonAreaCostAndProductionBalancing> costAndProductionBalancing;
  double costMultiplier = 1;
  int32_t maxLevel = 0;
  // Which milestone's battle shows a key or a piece of the map among its rewards; those that count are won on the
  // adventure map. Quests take their goals from these levels, whatever the flags say.
  bool hasKey = false;
  int32_t keyAtLevel = 0;
  bool hasMapPiece = false;
  int32_t mapPieceAtLevel = 0;
  AssetRef<MilestoneAsset> milestoneAsset;
  AssetRef<SequentialEncounterConfig> sequentialEncounterConfig;  // one battle for each milestone
  std::vector<RewardEntry> rewardEntries;

  const MilestoneAsset& Milestones() const { return MilestonesOf(milestoneAsset); }
  int32_t GetMaximumStages() const { return Milestones().GetCurrentStage(maxLevel); }
  const RewardEntry* GetRewardEntry(int32_t level) const;  // null when there is none
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
