#include "rules/dungeon/upgrade_cache.h"

#include <gtest/gtest.h>

#include "../../gamestate/running_game.h"

using namespace morvane::rules;

namespace {

struct UpgradeCacheTest : testing::Test {
  ManualClock clock;
  MemoryFiles files;
  SecretStore secrets;
  RunningGame game{files, secrets, true};
  std::optional<double> cash;
  UpgradeCache<DungeonAreaUpgradeTransaction> cache{
      game.db, clock, {.locationId = "l", .dungeonId = "d", .areaId = "a"}, [this] { return cash; }};

  int32_t StoredLevel() const { return game.db.Live().locations.GetArea("l", "d", "a").level; }
  double StoredCash() const {
    return game.db.Live().locations.GetDungeon("l", "d").GetCurrency(DungeonCurrencyType::MainCurrency);
  }
};

TEST_F(UpgradeCacheTest, ABurstOfTapsIsTwoTransactions) {
  cache.Add(1, 99, 2);
  EXPECT_EQ(cache.GetLevel(), 2);
  EXPECT_TRUE(cache.CheckApplyTransaction());
  EXPECT_EQ(StoredLevel(), 2);
  for (int32_t level = 3; level < 12; ++level) {
    clock.Advance(0.05);
    clock.SetUtc(DateTime());  // turning the clock back does not matter
    cache.Add(1, 101 - level, level);
    EXPECT_FALSE(cache.CheckApplyTransaction());
  }
  EXPECT_EQ(cache.GetLevel(), 11);
  clock.Advance(0.6);
  EXPECT_TRUE(cache.CheckApplyTransaction());
  EXPECT_FALSE(cache.HasCachedTransaction());
  const std::vector<Transaction> log = game.db.GetTransactions(0, 10);
  ASSERT_EQ(log.size(), 2u);
  EXPECT_EQ(log[1].As<DungeonAreaUpgradeTransaction>()->upgradeCount, 9);
  EXPECT_EQ(log[1].As<DungeonAreaUpgradeTransaction>()->cost, 9);
  EXPECT_EQ(StoredCash(), 90);
}

TEST_F(UpgradeCacheTest, StoresTheCashOfThisMomentOnlyWhereThePlayerIs) {
  cash = 120;
  cache.Add(1, 99, 2);
  EXPECT_TRUE(cache.ForceApplyTransaction());
  EXPECT_EQ(StoredCash(), 120);
  cash.reset();
  cache.Add(1, 98, 3);
  EXPECT_TRUE(cache.ForceApplyTransaction());
  EXPECT_EQ(StoredCash(), 98);
}

TEST_F(UpgradeCacheTest, RefusedTapsWaitAndThoseOfAnotherGameAreForgotten) {
  const LogSink before = SetLogSink([](LogSeverity, std::string_view) {});
  cache.Add(1, 99, 2);
  ASSERT_TRUE(cache.ForceApplyTransaction());
  cache.Add(1, 98, 3);
  files.failAt = files.steps;
  EXPECT_FALSE(cache.ForceApplyTransaction());
  EXPECT_EQ(cache.GetLevel(), 3);
  files.failAt = -1;
  EXPECT_TRUE(cache.ForceApplyTransaction());
  EXPECT_EQ(StoredLevel(), 3);

  cache.Add(1, 97, 4);
  ASSERT_TRUE(game.db.RestoreFromServer({}));
  EXPECT_FALSE(cache.HasCachedTransaction());
  SetLogSink(before);
}

}  // namespace
