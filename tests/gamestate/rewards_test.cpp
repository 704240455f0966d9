#include <gtest/gtest.h>

#include "foundation/base/log.h"
#include "gamestate/records/game_database.h"

using namespace morvane::gamestate;

namespace {

constexpr auto kXp = InventoryCurrencyType::XP;
constexpr auto kGold = InventoryItemType::Gold;
constexpr auto kGems = HardCurrencyType::Gems;

RewardsContainer OneOfEach(const GameDatabase& db) {
  RewardsContainer rewards;
  rewards.AddCurrency(db, kXp, 10);
  rewards.AddReward(ItemAmount{kGold, 3});
  rewards.AddReward(
      DungeonCurrencyReward::FromReward(db, "location_01", "dungeon_01", DungeonCurrencyType::MainCurrency, 7));
  rewards.AddReward(HardCurrencyAmount{kGems, 2});
  rewards.AddReward(HeroData("hero", "drummer", 1, Rarity::Common));
  rewards.AddReward(EnergyCurrencyAmount{EnergyCurrencyType::VillageSiegeStamina, 5, 8, 100});
  rewards.AddReward(GearData{"gear", "sword", 1, false, {}, GearRarity::Crude});
  return rewards;
}

TEST(Rewards, AppliedTwiceOnlyItemsAndGemsAddUp) {
  GameDatabase db;
  db.inventory.currencies.SetCurrency(kXp, 100);
  const RewardsContainer rewards = OneOfEach(db);
  for (int i = 0; i < 2; ++i) rewards.ApplyRewards(db, 5);
  EXPECT_EQ(db.inventory.currencies.GetCurrency(kXp), 110);
  EXPECT_EQ(db.inventory.currencies.GetItem(kGold), 6);
  EXPECT_EQ(db.inventory.currencies.GetHardCurrency(kGems), 4);
  EXPECT_EQ(db.inventory.currencies.GetEnergyCurrency(EnergyCurrencyType::VillageSiegeStamina).value, 8);
  EXPECT_EQ(db.locations.GetDungeon("location_01", "dungeon_01").GetCurrency(DungeonCurrencyType::MainCurrency), 7);
  EXPECT_EQ(db.inventory.heroes.heroes.size(), 1u);
  EXPECT_EQ(db.inventory.gear.gearDataList.size(), 1u);
}

TEST(Rewards, OldRulesLeaveOutWhatTheyDoNotKnow) {
  for (int rule = 1; rule <= 5; ++rule) {
    std::string log;
    const LogSink before =
        SetLogSink([&](LogSeverity, std::string_view line) { log += line.substr(line.size() - 13, 2); });
    GameDatabase db;
    OneOfEach(db).ApplyRewards(db, rule);
    SetLogSink(before);
    EXPECT_EQ(log, std::string("v2v3v4v5").substr(2 * static_cast<size_t>(rule - 1))) << rule;
    EXPECT_EQ(db.inventory.currencies.GetItem(kGold), 3);
    EXPECT_EQ(db.inventory.currencies.GetHardCurrency(kGems), rule >= 2 ? 2 : 0);
    EXPECT_EQ(db.inventory.heroes.heroes.empty(), rule < 3);
    EXPECT_EQ(db.inventory.gear.gearDataList.empty(), rule < 5);
  }
}

TEST(Rewards, LinesOfOneCurrencyAddUp) {
  GameDatabase db;
  db.inventory.currencies.SetCurrency(kXp, 100);
  RewardsContainer rewards;
  rewards.AddCurrency(db, kXp, 10);
  rewards.AddCurrency(db, InventoryCurrencyType::Valor, 1);
  rewards.AddCurrency(db, kXp, 20);
  GameDatabase now = db;
  rewards.ApplyRewards(now, 5);
  EXPECT_EQ(now.inventory.currencies.GetCurrency(kXp), 130);

  // Granted later, the copy counts from what the player has then.
  db.inventory.currencies.SetCurrency(kXp, 50);
  RewardsContainer later = rewards;
  later.ReapplyBalance(db);
  later.ApplyRewards(db, 5);
  EXPECT_EQ(db.inventory.currencies.GetCurrency(kXp), 80);
}

TEST(Rewards, OfARunStayInIt) {
  GameDatabase db;
  LabyrinthRewardsContainer rewards{"labyrinth", {HeroData("hero", "drummer", 1, Rarity::Common)}, {"amulet"}};
  for (int i = 0; i < 2; ++i) rewards.ApplyRewards(db);
  const LabyrinthInventory& run = db.labyrinth.GetLabyrinth("labyrinth").inventory;
  EXPECT_EQ(run.heroes.heroes.size(), 1u);
  EXPECT_EQ(run.artifacts.size(), 1u);
  EXPECT_TRUE(db.inventory.heroes.heroes.empty());
  rewards.id.reset();
  rewards.ApplyRewards(db);
  EXPECT_EQ(db.labyrinth.labyrinthInstances.size(), 1u);
}

TEST(Costs, AreMetOrMissed) {
  GameDatabase db;
  db.inventory.currencies.AddItem(kGold, 5);
  db.inventory.currencies.AddHardCurrency(kGems, 4);
  CostsContainer costs;
  EXPECT_TRUE(costs.PassesCosts(db));
  costs.AddCosts(ItemAmount{kGold, 5});
  EXPECT_TRUE(costs.PassesCosts(db));
  costs.AddCosts(HardCurrencyAmount{kGems, 5});
  costs.AddCosts(CurrencyBalance::FromCost(db, kXp, 1));
  const CostsContainer missing = costs.Missing(db);
  EXPECT_TRUE(missing.itemCosts.empty());
  EXPECT_EQ(missing.hardCurrencyCosts.size(), 1u);
  EXPECT_EQ(missing.currencyCosts.size(), 1u);

  const CostsContainer more = costs.Multiply(db, 1.5);
  EXPECT_EQ(more.itemCosts[0].amount, 7);
  EXPECT_EQ(more.currencyCosts[0].balance, -1.5);
  more.ApplyCosts(db);
  EXPECT_EQ(db.inventory.currencies.GetItem(kGold), -2);
  EXPECT_EQ(db.inventory.currencies.GetHardCurrency(kGems), -3);
  EXPECT_EQ(db.inventory.currencies.GetCurrency(kXp), -1.5);
}

}  // namespace
