// How the first hours go, as the balancing bot plays them: it buys what pays off soonest, and wins every battle.
#include <gtest/gtest.h>

#include "foundation/cheat_state.h"
#include "gamestate/transactions/heroes.h"
#include "rules/dungeon/balancing_bot.h"
#include "running_game.h"

namespace morvane::app {
namespace {

using PaceTest = GameTest;

TEST_F(PaceTest, ThereIsAlwaysSomethingToReach) {
  CheatState cheats;
  Start();
  Play(1);
  for (const char* id : {"dungeon_01", "dungeon_02", "dungeon_03"}) {
    Dungeon& dungeon = *game->rules->dungeons.Find("location_01", id);
    if (!dungeon.TriggerUnlock()) FAIL();
    const BotReport report = RunBot(dungeon, {});
    RecordProperty(id, report.milestones);  // what designers read: when each key and piece of the map is won
    EXPECT_FALSE(report.isDeadlock) << id;
  }
}

// Whoever leaves the game open over night finds it as it was.
TEST_F(PaceTest, NothingPilesUpButCrystals) {
  Start();
  Play(3);
  HeroSummonTransaction_v4 summon{.poolId = "main"};
  for (const char* hero : {"warrior", "archer"}) summon.heroes.emplace_back(hero, hero, 1, Rarity::Common);
  ASSERT_TRUE(game->database.ApplyTransaction(summon));
  Close();
  Start();
  const auto countObjects = [this] {
    int count = 0;
    game->engine.world.Root().Walk([&count](SceneObject&) { ++count; });
    return count;
  };
  Play(60);
  const int before = countObjects();
  Play(600);
  EXPECT_NEAR(countObjects(), before, 60);  // fighters, wisps and effects come and go
  EXPECT_GT(game->rules->dungeons.Find("location_01", "dungeon_01")->Cash(), 300);
}

}  // namespace
}  // namespace morvane::app
