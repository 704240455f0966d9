#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "rules/dungeon/balancing_bot.h"
#include "rules/dungeon/cheat_state.h"
#include "test_game.h"

namespace morvane::rules {
namespace {

// The pace that the small world is made for: a first key and a second area within ten minutes.
TEST(BalancingBot, TellsWhenEachAreaOpens) {
  TestGame game;
  CheatState cheats;
  const BotReport report = RunBot(game.First(), {});
  EXPECT_FALSE(cheats.botMode);
  EXPECT_FALSE(report.isDeadlock);
  EXPECT_EQ(game.First().adventure.GetUnlockedKeys(), 2);
  EXPECT_TRUE(game.Second().HasMapPieces());
  EXPECT_LE(report.minutes, 10);
  EXPECT_THAT(report.milestones, testing::ContainsRegex("S0 .* 1 Key\n"));
  EXPECT_THAT(report.steps.ToText(), testing::StartsWith("Time(min);Action;Cash(FORMATTED);CashDelta;"));
}

TEST(BalancingBot, EndsWhenNothingIsLeftToDo) {
  TestGame game;
  const BotReport report = RunBot(game.First(), {.do100Percent = true});
  EXPECT_FALSE(report.isDeadlock);
  EXPECT_THAT(report.milestones, testing::EndsWith("100%\n"));
  EXPECT_GT(report.sessions, 10);
}

TEST(BalancingBot, ADeadlockIsTheLastRowOfItsTable) {
  TestGame game;
  const BotReport report = RunBot(game.First(), {.do100Percent = true, .efficiencyForDeadlock = 1});
  EXPECT_TRUE(report.isDeadlock);
  EXPECT_THAT(report.steps.ToText(), testing::ContainsRegex("\n[0-9.]+;DEADLOCK_[^\n]*\n$"));
}

TEST(BalancingBot, GivesUpWhenNothingCanBeReached) {
  TestGame game;
  game.remote.Set("location_01.dungeon_01.area_01.costFactor", 1e60);
  game.remote.Set("location_01.dungeon_01.wisp.costFactor", 1e60);
  game.remote.Set("location_01.dungeon_01.crystal.costFactor", 1e60);
  EXPECT_TRUE(RunBot(game.First(), {.maxWaitTime = 30}).isDeadlock);
}

}  // namespace
}  // namespace morvane::rules
