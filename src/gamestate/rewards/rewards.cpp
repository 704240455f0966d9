/*
 * Fills, applies and stores the bundles that an action grants. Balances are worked out when a
 * currency is added, and `ApplyRewards` later only sets them, so a bundle that waits in between
 * needs `ReapplyBalance` first. Labyrinth rewards go to the inventory of their run instead of the
 * player's lasting one.
 */
#include "gamestate/rewards/rewards.h"

#include "foundation/base/log.h"
#include "gamestate/records/game_database.h"

namespace morvane::gamestate {

void RewardsContainer::AddCurrency(const GameDatabase& db, InventoryCurrencyType type, double amount) {
  CurrencyBalance reward = CurrencyBalance::FromReward(db, type, amount);
  for (const CurrencyBalance& earlier : currencyRewards) {
    // Adds the earlier amounts, not their balances, which already include what the player has.
    // With 100 owned, adding 10 and then 5 gives lines with balances 110 and 115.
    if (earlier.type == type) reward.balance += earlier.amount;
  }
  AddReward(reward);
}

void RewardsContainer::ReapplyBalance(const GameDatabase& db) {
  // The list is emptied before the loop, or `AddCurrency` would count the old lines as well. A
  // bundle of 10 made at 100 owned goes from balance 110 to 160 if the player now has 150.
  // Balances of dungeons and energy stay as they were.
  for (const CurrencyBalance& reward : std::exchange(currencyRewards, {})) AddCurrency(db, reward.type, reward.amount);
}

void RewardsContainer::ApplyRewards(GameDatabase& db, int32_t rule) const {
  // Logs only when something is really lost: an empty list under an old rule is skipped silently.
  const auto knows = [rule](const auto& rewards, int32_t since) {
    if (rule >= since) return true;
    if (!rewards.empty()) {
      LogPlain(LogSeverity::Error,
               "RewardsContainer apply called with unsupported values! Use v" + std::to_string(since) + " or higher!");
    }
    return false;
  };
  const bool gems = knows(hardCurrencyRewards, 2);
  const bool heroes = knows(heroRewards, 3);
  const bool energy = knows(energyRewards, 4);
  const bool gear = knows(gearRewards, 5);

  Inventory& inventory = db.inventory;
  // The order counts: of several lines of one currency the last holds the full total, and it is
  // set last.
  for (const auto& reward : currencyRewards) inventory.currencies.SetCurrency(reward.type, reward.balance);
  for (const auto& reward : itemRewards) inventory.currencies.AddItem(reward.type, reward.amount);
  for (const auto& reward : dungeonCurrencyRewards) {
    db.locations.GetDungeon(reward.locationId, reward.dungeonId).SetCurrency(reward.type, reward.balance);
  }
  if (gems) {
    for (const auto& reward : hardCurrencyRewards) inventory.currencies.AddHardCurrency(reward.type, reward.amount);
  }
  if (heroes) {
    for (const auto& reward : heroRewards) inventory.heroes.SetHero(reward);
  }
  if (energy) {
    for (const auto& reward : energyRewards) {
      inventory.currencies.SetEnergyCurrency(reward.type, reward.balance, reward.timestamp);
    }
  }
  if (gear) {
    for (const auto& reward : gearRewards) inventory.gear.AddGear(reward);
  }
}

void RewardsContainer::Serialize(Archive& ar) {
  const int32_t version = ar.Version(5, "RewardsContainer");
  ar("cr", currencyRewards);
  ar("ir", itemRewards);
  ar("dr", dungeonCurrencyRewards);
  // Entries of an older version end before the newer lists, so a new list needs a higher version
  // and its own condition.
  if (version >= 2) ar("hcr", hardCurrencyRewards);
  if (version >= 3) ar("her", heroRewards);
  if (version >= 4) ar("en", energyRewards);
  if (version >= 5) ar("gear", gearRewards);
}

void LabyrinthRewardsContainer::ApplyRewards(GameDatabase& db) const {
  LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(id.value_or(""));
  // Without such a run the rewards are dropped, and nothing is logged.
  if (!run) return;
  LabyrinthInventory& inventory = run->inventory;
  for (const HeroData& hero : heroRewards) inventory.heroes.SetHero(hero);
  for (const std::string& artifact : artifactRewards) inventory.AddArtifact(artifact);
}

void LabyrinthRewardsContainer::Serialize(Archive& ar) {
  ar.Version(1, "LabyrinthRewardsContainer");
  ar("id", id);
  ar("her", heroRewards);
  ar("art", artifactRewards);
}

}  // namespace morvane::gamestate
