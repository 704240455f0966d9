#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gamestate/transactions/boosts.h"
#include "rules/dungeon/economy/next_level.h"
#include "rules/dungeon/progress/battle_count.h"
#include "test_game.h"

namespace morvane::rules {
namespace {

using testing::ElementsAre;

TEST(Milestones, AStageEndsWithTheNextMilestone) {
  MilestoneAsset milestones;
  milestones.milestoneList = {0, 10, 25, 50};
  struct Row {
    int32_t level, next, current, index, stage;
  };
  for (const Row& row : {Row{-1, 0, 0, -1, -1}, Row{0, 10, 0, 0, 0}, Row{9, 10, 0, 0, 0}, Row{10, 25, 10, 1, 1},
                         Row{49, 50, 25, 2, 2}, Row{50, -1, 50, 3, -1}, Row{99, -1, 50, 3, -1}}) {
    SCOPED_TRACE(row.level);
    EXPECT_EQ(milestones.GetNextMilestone(row.level), row.next);
    EXPECT_EQ(milestones.GetCurrentMilestone(row.level), row.current);
    EXPECT_EQ(milestones.GetCurrentMilestoneIndex(row.level), row.index);
    EXPECT_EQ(milestones.GetCurrentStage(row.level), row.stage);
  }
}

// All upgrades that were stored: how many taps, and the level.
std::vector<std::pair<int32_t, int32_t>> StoredAreaUpgrades(TestGame& game) {
  std::vector<std::pair<int32_t, int32_t>> found;
  for (const Transaction& t : game.db().GetTransactions(0, 1000)) {
    if (const auto* upgrade = t.As<DungeonAreaUpgradeTransaction>()) {
      found.emplace_back(upgrade->upgradeCount, upgrade->level);
    }
  }
  return found;
}

TEST(Upgrades, TapsAreStoredAboutOnceASecond) {
  TestGame game;
  Dungeon& dungeon = game.First();
  DungeonArea& area = dungeon.areas[0];
  game.Set(dungeon, 10'000);
  double spent = 0;
  const auto tap = [&] {
    spent += area.GetCost(area.Level());
    ASSERT_TRUE(area.TriggerUpgrade());
    EXPECT_DOUBLE_EQ(dungeon.Cash(), 10'000 - spent);
  };

  tap();
  game.Frame(0.02f);
  EXPECT_THAT(StoredAreaUpgrades(game), ElementsAre(std::pair(1, 2)));
  for (int i = 0; i < 9; ++i) tap();
  EXPECT_EQ(area.Level(), 11);
  game.Frame(0.9f);
  EXPECT_EQ(StoredAreaUpgrades(game).size(), 1u);
  game.Frame(0.2f);
  EXPECT_THAT(StoredAreaUpgrades(game), ElementsAre(std::pair(1, 2), std::pair(9, 11)));
  EXPECT_DOUBLE_EQ(dungeon.Db().GetCurrency(DungeonCurrencyType::MainCurrency), 10'000 - spent);

  tap();
  EXPECT_TRUE(area.ForceApply());  // its screen closes
  EXPECT_EQ(StoredAreaUpgrades(game).size(), 3u);
}

// Whenever the game ends, the player has the cash or the level.
TEST(Upgrades, APriceIsStoredWithItsLevelOnly) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.Set(dungeon, 1000);
  DungeonArea& area = dungeon.areas[0];
  const double areaCost = area.GetCost(1);
  const double wispCost = dungeon.wisps.GetCost(1);
  ASSERT_TRUE(area.TriggerUpgrade() && dungeon.wisps.TriggerUpgrade());
  dungeon.AddCash(5);
  EXPECT_DOUBLE_EQ(dungeon.Cash(), 1005 - areaCost - wispCost);

  ASSERT_TRUE(area.ForceApply());
  game.Kill();
  game.Start();
  EXPECT_EQ(game.First().areas[0].Level(), 2);
  EXPECT_EQ(game.First().wisps.Level(), 1);
  EXPECT_DOUBLE_EQ(game.First().Cash(), 1005 - areaCost);
}

TEST(Upgrades, WhatIsRefusedIsTriedAgain) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.Set(dungeon, 1000);
  ASSERT_TRUE(dungeon.fountain.TriggerUpgrade());
  const double cash = dungeon.Cash();
  game.files.failAt = game.files.steps;
  game.files.failOnce = true;
  game.Frame(0.02f);
  EXPECT_EQ(dungeon.Db().InternalCrystalLevel(), 0);
  EXPECT_EQ(dungeon.fountain.Level(), 2);
  EXPECT_DOUBLE_EQ(dungeon.Cash(), cash);
  game.files.failAt = -1;
  game.Frame(1.1f);
  EXPECT_EQ(dungeon.Db().InternalCrystalLevel(), 2);
  EXPECT_DOUBLE_EQ(dungeon.Cash(), cash);
}

TEST(Upgrades, AreForgottenWhenAnotherGameIsRestored) {
  TestGame game;
  game.Set(game.First(), 1000);
  game.First().AddCash(50);
  ASSERT_TRUE(game.First().wisps.TriggerUpgrade());
  GameDatabase other;
  other.SetSequenceToken("other");
  other.statistics.databaseVersion = 1;
  ASSERT_TRUE(game.db().RestoreFromServer(other));
  EXPECT_EQ(game.First().wisps.Level(), 1);
  EXPECT_EQ(game.First().Cash(), 0);
}

TEST(Upgrades, EndAtTheHighestLevelAndWithoutCash) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.Set(dungeon, dungeon.areas[0].GetCost(1));
  EXPECT_TRUE(dungeon.areas[0].TriggerUpgrade());
  EXPECT_FALSE(dungeon.areas[0].TriggerUpgrade());
  game.SetLevel(dungeon.wisps, 60);
  EXPECT_TRUE(dungeon.wisps.IsMaxed());
  EXPECT_FALSE(dungeon.wisps.TriggerUpgrade());
  EXPECT_EQ(dungeon.wisps.Level(), 60);
}

// The battle that it opens has a reward of its own, which the player sees beside it.
TEST(Upgrades, AMilestoneBringsWhatItPromises) {
  TestGame game;
  DungeonArea& area = game.First().areas[0];
  for (const int32_t milestone : {10, 25, 50}) {
    game.SetLevel(area, milestone - 1);
    const double promised = area.GetNextIncomeMultiplier(), before = area.GetIncomePerInterval();
    game.SetLevel(area, milestone);
    const double usual = static_cast<double>(milestone) / (milestone - 1);
    EXPECT_NEAR(area.GetIncomePerInterval() / before, promised * usual, 1e-9) << milestone;
  }
  EXPECT_EQ(area.GetNextIncomeMultiplier(), 1);
}

TEST(Upgrades, MilestonesAreAnnounced) {
  TestGame game;
  int told = 0;
  const Connection c = game.bus.Listen<MilestoneReachedMessage>([&](const auto&) { ++told; });
  game.SetLevel(game.First().areas[0], 9);
  EXPECT_EQ(told, 0);
  game.SetLevel(game.First().areas[0], 11);
  EXPECT_EQ(told, 1);
}

template <class Upgraded>
void ExpectAsPromised(Upgraded& it) {
  const double before = CrystalsPerMinute(it, it.Level());
  const double promised = CrystalsPerMinute(it, it.Level() + 1);
  ASSERT_TRUE(it.TriggerUpgrade());
  EXPECT_GT(promised, before);
  EXPECT_DOUBLE_EQ(CrystalsPerMinute(it, it.Level()), promised);
}

// Also when a boost counts wisps in whole ones, and when the next level is a milestone.
TEST(Upgrades, BringWhatTheirScreensPromise) {
  TestGame game;
  Dungeon& dungeon = game.First();
  for (const bool isBoosted : {false, true}) {
    if (isBoosted) game.rules->boosts.session.AddSessionBoost(SessionBoostType::Boost_MoreWisps, 60);
    game.Set(dungeon, 1e9);
    for (int level = 0; level < 12; ++level) {
      ExpectAsPromised(dungeon.areas[0]);
      ExpectAsPromised(dungeon.wisps);
      ExpectAsPromised(dungeon.fountain);
    }
  }
  EXPECT_DOUBLE_EQ(CrystalsPerMinute(dungeon.wisps, dungeon.wisps.Level()), dungeon.GetRates().wisps);
}

// Only the game's very first area is opened by a battle.
TEST(AreaBattles, AreCountedFromTheFirstRealOne) {
  TestGame game;
  const DungeonArea& first = game.First().areas[0];
  const DungeonArea& second = game.First().areas[1];
  EXPECT_EQ(CountBattles(first).won, 0);
  EXPECT_EQ(CountBattles(second).won, 0);
  EXPECT_EQ(CountBattles(first).all, first.config.GetMaximumStages() + 1);
  EXPECT_EQ(CountBattles(second).all, second.config.GetMaximumStages());
  EXPECT_EQ(first.StageName(), second.StageName());
  ASSERT_TRUE(game.db().ApplyTransaction(DungeonAreaBattleTransaction_v3{
      .locationId = "location_01", .dungeonId = "dungeon_01", .areaId = "area_01", .level = 0}));
  EXPECT_EQ(CountBattles(first).won, 1);
}

TEST(Cash, KnowsWhatOthersStoreAtOnce) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.Set(dungeon, 100);
  dungeon.AddCash(60);
  VideoAdRewardTransaction video;
  video.rewards->AddReward(DungeonCurrencyReward::FromReward(game.Live(), "location_01", "dungeon_01",
                                                             DungeonCurrencyType::MainCurrency, 50));
  ASSERT_TRUE(game.db().ApplyTransaction(video));
  EXPECT_DOUBLE_EQ(dungeon.Cash(), 210);
}

TEST(Cash, IsBoughtWithGems) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.remote.Set("dungeon.crystalRefill.gemCost", -20);  // no price: the authored one holds
  EXPECT_FALSE(dungeon.TriggerQuickCrystalRefill());
  ShopFreeGemsVideoAdTransaction gems{.time = 1, .gems = 20};
  ASSERT_TRUE(game.db().ApplyTransaction(gems));
  dungeon.AddCash(7);
  const double before = dungeon.Cash();
  const double amount = dungeon.GetQuickCrystalRefillAmount();
  EXPECT_DOUBLE_EQ(amount, dungeon.GetRates().Income() * 60);
  for (int32_t type = 1; type < NamesOf(SessionBoostType()).count; ++type) {
    game.rules->boosts.session.AddSessionBoost(static_cast<SessionBoostType>(type), 60);
  }
  const int32_t now = ToUnixtime(game.clock.UtcNow());
  ASSERT_TRUE(game.db().ApplyTransaction(GlobalBoostAddTransaction{GlobalBoostType::Boost_Cash, now, now + 60}));
  EXPECT_GT(dungeon.GetIdleRewardPerMinute() * 60, 2 * amount);
  EXPECT_DOUBLE_EQ(dungeon.GetQuickCrystalRefillAmount(), amount) << "videos raise what gems buy";
  EXPECT_TRUE(dungeon.TriggerQuickCrystalRefill());
  EXPECT_DOUBLE_EQ(dungeon.Cash(), before + amount);
  EXPECT_EQ(game.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems), 0);
}

TEST(Costs, FollowTheServer) {
  TestGame game;
  Dungeon& dungeon = game.First();
  const double area = dungeon.areas[1].GetCost(5);
  const double wisps = dungeon.wisps.GetCost(5);
  EXPECT_DOUBLE_EQ(area, 900 * std::pow(1.17, 4));
  game.remote.Set("location_01.dungeon_01.area_02.costFactor", 2.0);
  game.remote.Set("dungeon.wisp.upgradeCostFnV2.enabled", true);
  EXPECT_DOUBLE_EQ(dungeon.areas[1].GetCost(5), 2 * area);
  EXPECT_DOUBLE_EQ(dungeon.wisps.GetCost(5), wisps / 30 * 40);
}

}  // namespace
}  // namespace morvane::rules
