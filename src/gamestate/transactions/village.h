#pragma once
// The modes of the village, the siege and the hunt, and what gems refill.
#include "gamestate/transactions/action.h"

namespace morvane::gamestate {

// Made before the battle, applied when it is won.
template <int kVersion>  // both do the same, under two numbers
struct VillageSiegeWin {
  int32_t campaign = 0;
  int32_t level = 0;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("ca", campaign);
    ar("lv", level);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.statistics.villageSiege.SetProgress(campaign, level);
    rewards->ApplyRewards(db, 1);
  }
};
using VillageSiegeTransaction = VillageSiegeWin<1>;
using VillageSiegeTransaction_v2 = VillageSiegeWin<2>;

// The experience that the siege earns by itself.
struct VillageSiegeCollectTransaction {
  int32_t utcTime = 0;  // unix seconds
  Shared<RewardsContainer> rewards;

  VillageSiegeCollectTransaction() = default;
  VillageSiegeCollectTransaction(int32_t time, double xp, double xpBalance) : utcTime(time) {
    rewards->AddReward(CurrencyBalance{InventoryCurrencyType::XP, xp, xpBalance});
  }
  void Serialize(Archive& ar) {
    ar("time", utcTime);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.statistics.villageSiege.SetLastCollected(utcTime);
    rewards->ApplyRewards(db, 1);
  }
};

struct VillageSiegeHuntBattleStartTransaction {
  std::string huntModeId;
  int32_t level = 0;
  int32_t staminaCost = 0;
  double staminaBalance = 0;     // afterwards
  int32_t staminaTimestamp = 0;  // unix seconds

  void Serialize(Archive& ar) {
    ar("id", huntModeId);
    ar("lv", level);
    ar("sco", staminaCost);
    ar("sb", staminaBalance);
    ar("st", staminaTimestamp);
  }
  void Apply(GameDatabase& db) const {
    db.inventory.currencies.SetEnergyCurrency(EnergyCurrencyType::VillageSiegeStamina, staminaBalance,
                                              staminaTimestamp);
  }
};

// Made before the battle, applied when it is won.
struct VillageSiegeHuntBattleRewardTransaction {
  std::string huntModeId;
  int32_t level = 0;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("id", huntModeId);
    ar("lv", level);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.statistics.villageSiegeHunt.GetHunt(huntModeId).SetLevel(level);
    rewards->ApplyRewards(db, 3);
  }
};

enum class RefillType : int32_t { Unknown, VillageSiegeXp, DungeonCrystal, VillageSiegeStamina };

template <int32_t RewardRule>
struct CurrencyRefillWithGems {
  RefillType refillType = RefillType::Unknown;
  int32_t costGems = 0;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("rt", refillType);
    ar("co", costGems);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    UseGems(db, costGems);
    rewards->ApplyRewards(db, RewardRule);
  }
};
using CurrencyRefillWithGemsTransaction = CurrencyRefillWithGems<2>;     // crystals, and the siege's experience
using CurrencyRefillWithGemsTransaction_v2 = CurrencyRefillWithGems<4>;  // stamina

}  // namespace morvane::gamestate
