#pragma once
// Boosts and gems for watched videos, and offers that end by themselves. All times are unix seconds.
#include "gamestate/transactions/action.h"

namespace morvane::gamestate {

struct GlobalBoostAddTransaction {
  GlobalBoostType type = GlobalBoostType::Unknown;
  int32_t startTime = 0;
  int32_t endTime = 0;

  void Serialize(Archive& ar) {
    ar("ty", type);
    ar("st", startTime);
    ar("et", endTime);
  }
  void Apply(GameDatabase& db) const { db.inventory.globalBoosts.AddBoost(type, startTime, endTime); }
};

struct GlobalBoostExtendTransaction {
  GlobalBoostType type = GlobalBoostType::Unknown;
  int32_t end = 0;

  void Serialize(Archive& ar) {
    ar("ty", type);
    ar("et", end);
    bool ad = false;  // the server expects the key
    if (ar.IsJson()) ar("ad", ad);
  }
  void Apply(GameDatabase& db) const { db.inventory.globalBoosts.SetBoostEnd(type, end); }
};

struct GlobalBoostRemoveTransaction {
  GlobalBoostType type = GlobalBoostType::Unknown;

  void Serialize(Archive& ar) { ar("ty", type); }
  void Apply(GameDatabase& db) const { db.inventory.globalBoosts.RemoveBoost(type); }
};

// The boost of the income, which also counts the videos until the next gems.
struct DoubleIncomeBoostTransaction {
  int32_t startTime = 0;  // a boost that runs is only extended when this is its start
  int32_t endTime = 0;
  int32_t watchDate = 0;

  void Serialize(Archive& ar) {
    ar("st", startTime);
    ar("et", endTime);
    ar("wd", watchDate);
  }
  void Apply(GameDatabase& db) const {
    db.statistics.watchBoostForGems.IncreaseCount(watchDate);
    db.inventory.globalBoosts.AddOrExtendBoost(GlobalBoostType::Boost_Cash, startTime, endTime);
  }
};

struct DoubleIncomeClaimRewardTransaction {
  int32_t rewardTime = 0;
  int32_t gemReward = 0;

  void Serialize(Archive& ar) {
    ar("rt", rewardTime);
    ar("gr", gemReward);
  }
  void Apply(GameDatabase& db) const {
    db.statistics.watchBoostForGems.ResetLastReward(rewardTime);
    db.inventory.currencies.AddHardCurrency(HardCurrencyType::Gems, gemReward);
  }
};

struct VideoAdRewardTransaction {
  std::string placementId;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("pid", placementId);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const { rewards->ApplyRewards(db, 1); }
};

struct ShopFreeGemsVideoAdTransaction {
  int32_t time = 0;  // the day, as `StatisticsFreeGemsAd` counts it
  int32_t gems = 0;

  void Serialize(Archive& ar) {
    ar("ti", time);
    ar("ge", gems);
  }
  void Apply(GameDatabase& db) const {
    db.inventory.currencies.AddHardCurrency(HardCurrencyType::Gems, gems);
    db.statistics.freeGemsAd.IncreaseWatchCount(time);
  }
};

struct TimedEventsStartTransaction {
  std::string id;
  int32_t start = 0;

  void Serialize(Archive& ar) {
    ar("id", id);
    ar("st", start);
  }
  void Apply(GameDatabase& db) const { db.statistics.timedEvents.StartEvent(id, start); }
};

struct TimedEventsStopTransaction {
  std::string id;
  int32_t end = 0;

  void Serialize(Archive& ar) {
    ar("id", id);
    ar("et", end);
  }
  void Apply(GameDatabase& db) const { db.statistics.timedEvents.StopEvent(id, end); }
};

}  // namespace morvane::gamestate
