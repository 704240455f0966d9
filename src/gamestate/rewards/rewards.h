#pragma once
// Everything that one action of the player grants. The transaction that carries a bundle and the screen that shows it
// share it by `std::shared_ptr`; the database takes copies.
#include <optional>
#include <string>
#include <vector>

#include "gamestate/records/hero_data.h"
#include "gamestate/rewards/amounts.h"

namespace morvane::gamestate {

struct RewardsContainer {
  std::vector<CurrencyBalance> currencyRewards;
  std::vector<ItemAmount> itemRewards;
  std::vector<DungeonCurrencyReward> dungeonCurrencyRewards;
  std::vector<HardCurrencyAmount> hardCurrencyRewards;
  std::vector<HeroData> heroRewards;
  std::vector<EnergyCurrencyAmount> energyRewards;
  std::vector<GearData> gearRewards;

  void AddReward(CurrencyBalance reward) { currencyRewards.push_back(reward); }
  void AddReward(ItemAmount reward) { itemRewards.push_back(reward); }
  void AddReward(DungeonCurrencyReward reward) { dungeonCurrencyRewards.push_back(std::move(reward)); }
  void AddReward(HardCurrencyAmount reward) { hardCurrencyRewards.push_back(reward); }
  void AddReward(HeroData reward) { heroRewards.push_back(std::move(reward)); }
  void AddReward(EnergyCurrencyAmount reward) { energyRewards.push_back(reward); }
  void AddReward(GearData reward) { gearRewards.push_back(std::move(reward)); }
  // On top of what the player has and of what the bundle already grants of that currency.
  void AddCurrency(const GameDatabase& db, InventoryCurrencyType type, double amount);

  // For a bundle that is granted later than it was made: the currencies come on top of what the player has now.
  void ReapplyBalance(const GameDatabase& db);

  // Each transaction keeps the rules of its time, 1 to 5, so that old entries of the log still do what they did. Gems
  // came with the second, heroes with the third, energy with the fourth, gear with the fifth; what a rule does not know
  // is logged and left out.
  void ApplyRewards(GameDatabase& db, int32_t rule) const;
  void Serialize(Archive& ar);
};

// What stays in one run through a labyrinth.
struct LabyrinthRewardsContainer {
  std::optional<std::string> id;  // of the labyrinth
  std::vector<HeroData> heroRewards;
  std::vector<std::string> artifactRewards;

  void ApplyRewards(GameDatabase& db) const;
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
