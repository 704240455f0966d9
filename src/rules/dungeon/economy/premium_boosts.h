#pragma once
// What products that were bought once change for good. It is not stored: it follows from the recorded purchases, so it
// is right as soon as one is recorded, and after other progress has been restored.
#include <bitset>

#include "gamestate/database/remembered.h"
#include "gamestate/tables/premium_products.h"

namespace morvane::rules {

class PremiumBoostManager {
 public:
  PremiumBoostManager(const PremiumProducts& products, const TransactionDBManager& db) : products_(products), db_(db) {}

  bool HasBoost(PremiumBoostType type) const;

 private:
  using Boosts = std::bitset<static_cast<size_t>(PremiumBoostType::XP_Manager_4h) + 1>;
  Boosts FindOwned() const;

  const PremiumProducts& products_;
  const TransactionDBManager& db_;
  Remembered<Boosts> owned_;  // income asks many times a frame
};

}  // namespace morvane::rules
