#pragma once
// What an action of the player costs. Shared like a reward bundle.
#include <vector>

#include "gamestate/rewards/amounts.h"

namespace morvane::gamestate {

struct CostsContainer {
  std::vector<CurrencyBalance> currencyCosts;
  std::vector<ItemAmount> itemCosts;
  std::vector<HardCurrencyAmount> hardCurrencyCosts;

  void AddCosts(CurrencyBalance cost) { currencyCosts.push_back(cost); }
  void AddCosts(ItemAmount cost) { itemCosts.push_back(cost); }
  void AddCosts(HardCurrencyAmount cost) { hardCurrencyCosts.push_back(cost); }

  // The lines that the player cannot pay.
  CostsContainer Missing(const GameDatabase& db) const;
  bool PassesCosts(const GameDatabase& db) const { return Missing(db).Empty(); }
  bool Empty() const { return currencyCosts.empty() && itemCosts.empty() && hardCurrencyCosts.empty(); }

  CostsContainer Multiply(const GameDatabase& db, double factor) const;  // cuts fractions of items and gems off
  void ApplyCosts(GameDatabase& db) const;
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
