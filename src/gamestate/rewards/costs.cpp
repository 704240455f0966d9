/*
 * Checks, scales and takes the price of an action. Currency lines already hold the balance after
 * payment, so they are judged and applied by it, while items and gems are compared with the wallet
 * and subtracted from it.
 */
#include "gamestate/rewards/costs.h"

#include "foundation/base/to_int.h"
#include "gamestate/records/game_database.h"

namespace morvane::gamestate {

CostsContainer CostsContainer::Missing(const GameDatabase& db) const {
  const InventoryCurrencies& wallet = db.inventory.currencies;
  CostsContainer missing;
  for (const auto& cost : currencyCosts) {
    // A balance of exactly 0 can still be paid.
    if (cost.balance < 0) missing.AddCosts(cost);
  }
  for (const auto& cost : itemCosts) {
    if (wallet.GetItem(cost.type) < cost.amount) missing.AddCosts(cost);
  }
  for (const auto& cost : hardCurrencyCosts) {
    if (wallet.GetHardCurrency(cost.type) < cost.amount) missing.AddCosts(cost);
  }
  return missing;
}

CostsContainer CostsContainer::Multiply(const GameDatabase& db, double factor) const {
  CostsContainer scaled = *this;
  // The balance must follow the new amount, so the line is made anew: with 100 owned, a cost of 30
  // times 2 becomes amount 60, balance 40.
  for (auto& cost : scaled.currencyCosts) cost = CurrencyBalance::FromCost(db, cost.type, cost.amount * factor);
  for (auto& cost : scaled.itemCosts) cost.amount = ToInt(cost.amount * factor);
  for (auto& cost : scaled.hardCurrencyCosts) cost.amount = ToInt(cost.amount * factor);
  return scaled;
}

// Does not check whether the player can pay; that is what `PassesCosts` is for, beforehand.
void CostsContainer::ApplyCosts(GameDatabase& db) const {
  InventoryCurrencies& wallet = db.inventory.currencies;
  for (const auto& cost : currencyCosts) wallet.SetCurrency(cost.type, cost.balance);
  for (const auto& cost : itemCosts) wallet.UseItem(cost.type, cost.amount);
  for (const auto& cost : hardCurrencyCosts) wallet.UseHardCurrency(cost.type, cost.amount);
}

void CostsContainer::Serialize(Archive& ar) {
  ar.Version(1, "CostsContainer");
  ar("cur", currencyCosts);
  ar("it", itemCosts);
  ar("hc", hardCurrencyCosts);
}

}  // namespace morvane::gamestate
