#pragma once
// What hunts are paid with. The database holds an amount and the time at which it held; it has grown since, up to a
// maximum. Gems may lift it above that, and there it rests.
#include <optional>

#include "foundation/time/clock.h"
#include "gamestate/database/transaction_db_manager.h"
#include "rules/modes/village/hunt/hunt_config.h"

namespace morvane::rules {

class Stamina {
 public:
  Stamina(const VillageSiegeHuntConfig& config, TransactionDBManager& db, const Clock& clock)
      : config_(config), db_(db), clock_(clock) {}

  int32_t Max() const;
  double RegenerationPerSecond() const;  // 0 when it does not grow

  double Precise() const;
  int32_t Whole() const;
  bool IsFull() const { return Whole() >= Max(); }
  double After(double change) const;  // what would be stored

  // None when it does not grow.
  std::optional<TimeSpan> NextStaminaIn() const;
  std::optional<TimeSpan> TimeUntilStaminaFull() const;  // five minutes at least

  int32_t RefillAmount() const;
  int32_t RefillGemCost() const;
  [[nodiscard]] bool TriggerRefill() const;

 private:
  InventoryCurrencies::EnergyValue Stored() const;
  std::optional<TimeSpan> TimeToGrow(double amount) const;

  const VillageSiegeHuntConfig& config_;
  TransactionDBManager& db_;
  const Clock& clock_;
};

}  // namespace morvane::rules
