#pragma once
// Upgrades are bought by tapping, often many times a second. The taps on one area, or on the wisps or the fountain of a
// dungeon, are collected here and reach the log as at most one transaction a second.
//
//   UpgradeCache<DungeonWispUpgradeTransaction> wisps(db, clock, {.locationId = "location_01", .dungeonId =
//   "dungeon_01"});
#include <functional>
#include <optional>

#include "foundation/clock.h"
#include "gamestate/transaction_db_manager.h"
#include "gamestate/transactions/dungeon.h"

namespace morvane::rules {

template <class Upgrade>
class UpgradeCache {
 public:
  // What the player has in hand in that dungeon now, or none when he is somewhere else. Without it the balance of the
  // last tap is stored.
  using Cash = std::function<std::optional<double>()>;

  UpgradeCache(TransactionDBManager& db, const Clock& clock, Upgrade target, Cash cash = nullptr)
      : db_(db), clock_(clock), target_(std::move(target)), cash_(std::move(cash)) {}
  UpgradeCache(const UpgradeCache&) = delete;
  UpgradeCache& operator=(const UpgradeCache&) = delete;

  // The price of a tap, the cash after it and the new level.
  void Add(double cost, double balance, int32_t level) {
    if (!cached_) cached_ = Transaction(target_);
    cached_->template As<Upgrade>()->AddUpgrade(cost, balance, level);
  }
  bool HasCachedTransaction() const { return cached_.has_value(); }
  int32_t GetLevel() const { return cached_ ? cached_->template As<Upgrade>()->level : 0; }

  // Once a frame. False while less than a second has passed since the last time.
  bool CheckApplyTransaction() {
    if (lastApplied_ && clock_.SteadySeconds() - *lastApplied_ < 1) return false;
    ForceApplyTransaction();
    return true;
  }
  // When the screen closes, before the dungeon is saved, on pause and on quit. When the database refuses it, the taps
  // wait, and the cash that they have cost must not be stored without them.
  bool ForceApplyTransaction() {
    if (!cached_) return true;
    lastApplied_ = clock_.SteadySeconds();
    if (const std::optional<double> cash = cash_ ? cash_() : std::nullopt)
      cached_->template As<Upgrade>()->balance = *cash;
    if (!db_.ApplyTransaction(*cached_)) return false;
    cached_.reset();
    return true;
  }

 private:
  TransactionDBManager& db_;
  const Clock& clock_;
  const Upgrade target_;
  const Cash cash_;
  std::optional<Transaction> cached_;
  std::optional<double> lastApplied_;  // by the steady clock
  // A restore brings another game, to which the taps do not belong.
  Connection restore_ = db_.StateChanged.Connect([this] {
    if (!db_.IsReady()) cached_.reset();
  });
};

}  // namespace morvane::rules
