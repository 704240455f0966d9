/*
 * Builds and stores the single lines of rewards and prices. The `From...` functions read the
 * present balance from the database and record the balance that will follow, without changing the
 * database. A line is therefore only right as long as that balance has not moved.
 */
#include "gamestate/rewards/amounts.h"

#include "gamestate/records/game_database.h"

namespace morvane::gamestate {

CurrencyBalance CurrencyBalance::FromReward(const GameDatabase& db, InventoryCurrencyType type, double amount) {
  return {type, amount, db.inventory.currencies.GetCurrency(type) + amount};
}
// `amount` stays positive and only the balance goes down. It may fall below zero: 30 owned and a
// price of 50 give -20, by which `CostsContainer::Missing` knows that the player cannot pay.
CurrencyBalance CurrencyBalance::FromCost(const GameDatabase& db, InventoryCurrencyType type, double amount) {
  return {type, amount, db.inventory.currencies.GetCurrency(type) - amount};
}
void CurrencyBalance::Serialize(Archive& ar) {
  ar.Version(1, "CurrencyReward");
  ar("ty", type);
  ar("am", amount);
  ar("ba", balance);
}

void ItemAmount::Serialize(Archive& ar) {
  ar.Version(1, "ItemReward");
  ar("ty", type);
  ar("am", amount);
}

void HardCurrencyAmount::Serialize(Archive& ar) {
  ar.Version(1, "ItemReward");
  ar("ty", type);
  ar("am", amount);
}

void EnergyCurrencyAmount::Serialize(Archive& ar) {
  ar.Version(1, "EnergyReward");
  ar("ty", type);
  ar("am", amount);
  ar("ba", balance);
  ar("ti", timestamp);
}

DungeonCurrencyReward DungeonCurrencyReward::FromReward(const GameDatabase& db, const std::string& locationId,
                                                        const std::string& dungeonId, DungeonCurrencyType type,
                                                        double amount) {
  const double current = db.locations.GetDungeon(locationId, dungeonId).GetCurrency(type);
  // Filled by position: `amount` and `balance` are both doubles, so swapping them would still
  // compile.
  return {locationId, dungeonId, amount, current + amount, type};
}
void DungeonCurrencyReward::Serialize(Archive& ar) {
  ar.Version(1, "CurrencyReward");
  ar("lid", locationId);
  ar("did", dungeonId);
  ar("am", amount);
  ar("ba", balance);
  ar("ty", type);
}

}  // namespace morvane::gamestate
