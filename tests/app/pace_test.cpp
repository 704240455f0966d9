// How the first days go.
#include <gtest/gtest.h>

#include <fstream>

#include "game_test.h"
#include "gamestate/transactions/heroes.h"
#include "rules/dungeon/balancing_bot.h"
#include "rules/dungeon/cheat_state.h"
#include "rules/modes/village/hunt/hunt.h"
#include "rules/modes/village/siege/siege.h"
#include "simulated_player.h"

namespace morvane::app {
namespace {

using PaceTest = GameTest;

// An hour, and then some minutes four times a day. Designers read in `build/diary.txt` what happened when.
TEST_F(PaceTest, EveryVisitBringsSomething) {
  Start();
  Play(1);
  game->random.Seed(1);
  DungeonLocation& world = game->rules->dungeons.locations.front();
  SimulatedPlayer player(*game, clock);
  player.Play(60);
  EXPECT_TRUE(world.Find("dungeon_02")->IsUnlocked());
  EXPECT_LT(player.longestWait, 2);
  for (int visit = 0; visit < 4 * 5; ++visit) {
    player.Leave(6);
    player.Play(5);
  }
  EXPECT_TRUE(world.Find("dungeon_03")->IsUnlocked());
  EXPECT_LT(player.battlesLost, 12);  // of about eighty

  // From here on the village has to help: no day passes without a new win or a stronger team, up to the last boss.
  const AdventurePath& lastPath = world.Find("dungeon_03")->adventure.paths.back();
  const auto isLastBossBeaten = [&] { return lastPath.Progress() >= lastPath.config.GetBattleCount(); };
  const VillageSiege siege(game->rules->dungeons);
  for (int day = 6; day <= 30 && !isLastBossBeaten(); ++day) {
    EXPECT_TRUE(day > 10 || siege.GetNextLevel()) << "the ladder is climbed by day " << day;
    const int wins = player.firstWins;
    const double strength = player.Strength();
    for (int visit = 0; visit < 4; ++visit) {
      player.Leave(6);
      player.Play(5);
    }
    EXPECT_TRUE(player.firstWins > wins || player.Strength() > strength) << "day " << day;
  }
  EXPECT_TRUE(isLastBossBeaten());
  EXPECT_GE(siege.Reached().campaign, std::ssize(siege.config.sequentialEncounterConfig) - 1);
  for (const auto& mode : VillageHunt(game->rules->dungeons).config.huntModes) {
    EXPECT_GE(HuntMode(game->rules->dungeons, *mode, game->huntMemory).CurrentLevel(), mode->maxLevel / 2) << mode->id;
  }
  std::ofstream("build/diary.txt") << player.diary;
}

// The balancing bot buys what pays off soonest, and wins every battle.
TEST_F(PaceTest, ThereIsAlwaysSomethingToReach) {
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
