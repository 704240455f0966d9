// How the first days go.
#include <gtest/gtest.h>

#include <iostream>
#include <ranges>

#include "game_test.h"
#include "gamestate/transactions/heroes.h"
#include "player/simulated_player.h"
#include "rules/dungeon/balancing_bot.h"
#include "rules/dungeon/cheat_state.h"
#include "rules/modes/village/hunt/hunt.h"
#include "rules/modes/village/siege/siege.h"

namespace morvane::app {
namespace {

using PaceTest = GameTest;

// One of the lives that `tools/diary/run` tells of, up to the last boss.
TEST_F(PaceTest, EveryDayBringsSomething) {
  Start();
  Play(1);
  game->random.Seed(1);
  GameRules& rules = *game->rules;
  DungeonLocation& world = rules.locations.front();
  SimulatedPlayer player(*game, clock);
  player.Play(60);
  EXPECT_TRUE(world.Find("dungeon_02")->IsUnlocked());
  EXPECT_LT(player.longestWait, 2);

  const AdventurePath& lastPath = world.Find("dungeon_03")->adventure.paths.back();
  const VillageSiege siege(rules);
  // Of each hunt.
  auto levelsLeft = VillageHunt(rules).config.huntModes | std::views::transform([&](const auto& mode) {
                      return mode->maxLevel - HuntMode(rules, *mode, game->huntMemory).CurrentLevel();
                    });
  int day = 0;
  while (lastPath.Progress() < lastPath.config.GetBattleCount() && ++day <= 17) {
    SCOPED_TRACE("day " + std::to_string(day));
    const int wins = player.firstWins;
    const double strength = player.Strength();
    player.PlayDay();
    // In the first week a battle that he had never won; later at least a stronger team.
    EXPECT_TRUE(player.firstWins > wins || (day > 7 && player.Strength() > strength));
    if (day == 5) {
      EXPECT_TRUE(world.Find("dungeon_03")->IsUnlocked());
      EXPECT_LT(player.battlesLost, 12);  // of about eighty
    }
    if (day == 10) {
      EXPECT_TRUE(siege.GetNextLevel());
      EXPECT_GT(std::ranges::max(levelsLeft), 0);
    }
  }
  EXPECT_NEAR(day, 14, 3) << "the day of the last boss";
  EXPECT_GE(siege.Reached().campaign, std::ssize(siege.config.sequentialEncounterConfig) - 2);
  EXPECT_LE(std::ranges::max(levelsLeft), 8);
  EXPECT_GE(player.labyrinthChests, day / 4);
  for (const char* what : {"dismissal", "dismantling", "a spyglass", "phoenix ash", "gems for cash", "gems for a drill",
                           "gems for stamina", "gems for new stock in the gear shop"}) {
    EXPECT_TRUE(player.uses.contains(what)) << "he never uses " << what;
  }
  if (HasFailure()) std::cout << player.diary;
}

// The balancing bot buys what pays off soonest, and wins every battle.
TEST_F(PaceTest, ThereIsAlwaysSomethingToReach) {
  Start();
  Play(1);
  for (const char* id : {"dungeon_01", "dungeon_02", "dungeon_03"}) {
    Dungeon& dungeon = *game->rules->Find("location_01", id);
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
  EXPECT_GT(game->rules->Find("location_01", "dungeon_01")->Cash(), 300);
}

}  // namespace
}  // namespace morvane::app
