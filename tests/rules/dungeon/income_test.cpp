#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gamestate/transactions/boosts.h"
#include "gamestate/transactions/progress.h"
#include "gamestate/transactions/purchases.h"
#include "test_game.h"

namespace morvane::rules {
namespace {

using testing::ElementsAre;
using Entry = TimeList::Entry;

TimeSpan Hours(double hours) { return TimeSpan::FromMinutes(hours * 60); }

TEST(TimeList, IsSplitAndMultiplied) {
  TimeList list(Hours(4), 1);
  list.Multiply({}, Hours(2), 3);
  EXPECT_THAT(list.Entries(), ElementsAre(Entry{Hours(2), 3}, Entry{Hours(2), 1}));
  list.SplitAt(Hours(4));
  list.SplitAt(Hours(5));
  EXPECT_THAT(list.Entries(), ElementsAre(Entry{Hours(2), 3}, Entry{Hours(2), 1}, Entry{Hours(1), 0}));

  TimeList boost(Hours(1), 1);
  boost.Add(Hours(1), Hours(3), 2);
  boost.SplitAt(Hours(6));
  TimeList time(Hours(3), 1);
  time.Multiply(boost);
  EXPECT_THAT(time.Entries(), ElementsAre(Entry{Hours(1), 1}, Entry{Hours(2), 2}));
  EXPECT_TRUE(TimeList(TimeSpan(), 1).Entries().empty());
}

TEST(IncomeRates, TheSlowestStageDecides) {
  EXPECT_EQ((IncomeRates{100, 50, 200}.GetBottleneckType()), BottleneckType::Wisps);
  EXPECT_EQ((IncomeRates{100, 150, 70}.GetBottleneckType()), BottleneckType::Crystal);
  EXPECT_EQ((IncomeRates{50, 50, 60}.GetBottleneckType()), BottleneckType::Battles);
  EXPECT_EQ((IncomeRates{100, 50, 200}.GetEfficiency(BottleneckType::Wisps)), 0.25f);
  EXPECT_EQ((IncomeRates{100, 50, 200}.GetEfficiency(BottleneckType::Crystal)), 1);
  EXPECT_EQ((IncomeRates{}.GetEfficiency(BottleneckType::Wisps)), 1);
}

TEST(Income, IsThatOfTheOpenAreas) {
  TestGame game;
  Dungeon& dungeon = game.First();
  EXPECT_DOUBLE_EQ(dungeon.GetRates().battles, 4 * 60 / 4);
  EXPECT_DOUBLE_EQ(dungeon.GetRates().wisps, 15 * 6);
  EXPECT_DOUBLE_EQ(dungeon.GetRates().crystal, 5 * 20);
  game.SetProgress(dungeon, 0, 4);  // with a key
  EXPECT_DOUBLE_EQ(dungeon.GetRates().battles, 4 * 60 / 4 + 110 * 60 / 6);
  game.SetLevel(dungeon.areas[0], 10);
  EXPECT_DOUBLE_EQ(dungeon.GetRates().battles, (4 + 4 * 9) * 1.5 * 60 / 4 + 1100);
}

TEST(Income, BoostsMultiplyIt) {
  TestGame game;
  Dungeon& dungeon = game.First();
  const int32_t now = ToUnixtime(game.clock.UtcNow());
  ASSERT_TRUE(game.db().ApplyTransaction(GlobalBoostAddTransaction{GlobalBoostType::Boost_Cash, now, now + 3600}));
  EXPECT_DOUBLE_EQ(dungeon.GetCashBoost(), 2);
  PremiumPurchaseTransaction_v3 purchase;
  purchase.AddPurchase("1", "double_income", "", true, RewardsContainer());
  ASSERT_TRUE(game.db().ApplyTransaction(purchase));
  EXPECT_DOUBLE_EQ(dungeon.GetCashBoost(), 4);
  EXPECT_DOUBLE_EQ(dungeon.GetPermanentCashBoost(), 2);
  game.clock.Advance(3601);
  EXPECT_DOUBLE_EQ(dungeon.GetCashBoost(), 2);

  const IncomeRates before = dungeon.GetRates();
  game.rules->boosts.session.AddSessionBoost(SessionBoostType::Boost_FastBattle, 10);
  game.rules->boosts.session.AddSessionBoost(SessionBoostType::Boost_MoreWisps, 10);
  EXPECT_DOUBLE_EQ(dungeon.GetRates().battles, 2 * before.battles);
  EXPECT_DOUBLE_EQ(dungeon.GetRates().wisps, 2 * before.wisps);
  EXPECT_DOUBLE_EQ(dungeon.GetRates().crystal, before.crystal);
  EXPECT_DOUBLE_EQ(dungeon.GetRates(true).battles, before.battles);
  game.Frame(11);
  EXPECT_DOUBLE_EQ(dungeon.GetRates().battles, before.battles);
}

TEST(RemoteNumbers, AWrongOneNeitherTakesNorPays) {
  TestGame game;
  const auto numbers = [&game] {
    const DungeonGlobalConfig& global = game.rules->Section<DungeonGlobalConfig>();
    return std::tuple(game.rules->GetMaxOfflineEarnings(), global.CrystalsRefillGemCost(),
                      global.CrystalRefillDuration(), game.First().areas[0].GetCost(1), game.First().wisps.GetCost(1));
  };
  const auto authored = numbers();
  game.remote.Set("offlineIncome.time", -600.0);
  game.remote.Set("dungeon.crystalRefill.gemCost", -50);
  game.remote.Set("dungeon.crystalRefill.rewardDuration", -1e9);
  game.remote.Set("location_01.dungeon_01.area_01.costFactor", -1.0);
  game.remote.Set("location_01.dungeon_01.wisp.costFactor", -1.0);
  ++game.remote.revision;
  EXPECT_EQ(numbers(), authored);
}

TEST(Boosts, CountForAnAbsenceWhenTheyRanAtItsBegin) {
  TestGame game;
  const DateTime left = game.clock.UtcNow();
  const BoostManager& boosts = game.rules->boosts;
  const auto table = [&] { return boosts.GetBoostTables(GlobalBoostType::Boost_Cash, left, Hours(4)).Entries(); };
  const int32_t at = ToUnixtime(left);
  ASSERT_TRUE(game.db().ApplyTransaction(GlobalBoostAddTransaction{GlobalBoostType::Boost_Cash, at + 60, at + 7200}));
  EXPECT_THAT(table(), ElementsAre(Entry{Hours(4), 1}));
  ASSERT_TRUE(game.db().ApplyTransaction(GlobalBoostRemoveTransaction{GlobalBoostType::Boost_Cash}));
  ASSERT_TRUE(game.db().ApplyTransaction(GlobalBoostAddTransaction{GlobalBoostType::Boost_Cash, at - 3600, at + 7200}));
  EXPECT_THAT(table(), ElementsAre(Entry{Hours(2), 2}, Entry{Hours(2), 1}));
  ASSERT_TRUE(game.db().ApplyTransaction(GlobalBoostExtendTransaction{GlobalBoostType::Boost_Cash, at + 36'000}));
  EXPECT_THAT(table(), ElementsAre(Entry{Hours(4), 2}));
}

double Sum(const SimulationResult& result) {
  double sum = result.crystalFountainBalance;
  for (const AreaSnapshot& pile : result.areaSnapshots) sum += pile.crystals;
  return sum;
}

// Areas make 60 and 1100 a minute, wisps carry 90, the fountain converts 100.
TEST(TimeAway, CrystalsAreConserved) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.SetProgress(dungeon, 0, 4);
  game.Set(dungeon, 0, 900, {{"area_01", 70}, {"area_02", 30}});
  const IncomeRates rates = dungeon.GetRates(true);

  const SimulationResult none = SimulateIdleReward(dungeon, TimeList());
  EXPECT_EQ(none.actualReward, 0);
  EXPECT_DOUBLE_EQ(Sum(none), 1000);

  // The fountain uses up what waits there only once, though the boost splits the time.
  TimeList time(Hours(2), 1);
  time.Multiply({}, Hours(1), 2);
  const SimulationResult away = SimulateIdleReward(dungeon, time);
  EXPECT_NEAR(away.actualReward, 60 * rates.crystal * 2 + (900 + 120 * rates.wisps - 60 * rates.crystal), 1e-6);
  EXPECT_NEAR(Sum(away), 100 + 120 * (rates.battles - rates.wisps), 1e-6);
  // What the wisps left lies where it was made.
  EXPECT_NEAR(away.areaSnapshots[0].crystals, 70 + 120 * (rates.battles - rates.wisps) * 60 / rates.battles, 1e-6);
}

TEST(TimeAway, WispsClearThePilesFirst) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.Set(dungeon, 0, 0, {{"area_01", 100}});
  // 30 more each minute than the area makes: after two minutes 40 are left.
  const SimulationResult away = SimulateIdleReward(dungeon, TimeList(TimeSpan::FromMinutes(2), 1));
  EXPECT_DOUBLE_EQ(away.areaSnapshots[0].crystals, 40);
  EXPECT_DOUBLE_EQ(away.actualReward, 180);
  const SimulationResult longer = SimulateIdleReward(dungeon, TimeList(TimeSpan::FromMinutes(20), 1));
  EXPECT_DOUBLE_EQ(longer.areaSnapshots[0].crystals, 0);
  EXPECT_DOUBLE_EQ(longer.actualReward, 100 + 20 * 60);
}

TEST(TimeAway, HasALimit) {
  TestGame game;
  EXPECT_EQ(game.rules->GetMaxOfflineEarnings(), Hours(2));
  PremiumPurchaseTransaction_v3 purchase;
  purchase.AddPurchase("1", "manager", "", true, RewardsContainer());
  ASSERT_TRUE(game.db().ApplyTransaction(purchase));
  EXPECT_EQ(game.rules->GetMaxOfflineEarnings(), Hours(12));
}

}  // namespace
}  // namespace morvane::rules
