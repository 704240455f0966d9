// How hard the labyrinth is for somebody who has just opened it. Designers read in `build/labyrinth.txt` how each run
// went.
#include <fmt/format.h>

#include <fstream>

#include "game_test.h"
#include "player/explorer.h"

namespace morvane::app {
namespace {

using LabyrinthPaceTest = GameTest;

TEST_F(LabyrinthPaceTest, GoodChoicesLeadToTheBossWithLosses) {
  static constexpr int kRuns = 12;
  Start();
  Play(1);
  game->random.Seed(1);
  const GameRules& rules = *game->rules;
  const LabyrinthConfig& config = rules.Section<LabyrinthConfig>();
  SimulatedPlayer player(*game, clock);
  for (int minutes = 0; minutes < 120 && !config.IsUnlocked(game->database.Live()); minutes += 5) player.Play(5);
  ASSERT_TRUE(config.IsUnlocked(game->database.Live()));

  const LabyrinthRun run(rules, *config.labyrinthInstances.front());
  std::ofstream diary("build/labyrinth.txt");
  for (const HeroRef& hero : run.heroes.GetOrderedHeroList()) diary << hero->heroId << " " << hero->level << "\n";
  struct Tally {
    int atTheBoss = 0, chests = 0, deaths = 0;
  };
  const auto playRuns = [&](bool choosesWell) {
    Tally tally;
    for (int i = 0; i < kRuns; ++i) {
      clock.Advance(2 * 86400);
      EXPECT_TRUE(run.Begin());
      Explorer explorer(player, run, choosesWell);
      EXPECT_TRUE(!explorer.ReachChest() || ClaimChest(run, {}));  // empty, so that all runs begin alike
      tally.atTheBoss += run.Progress() == 1;
      tally.chests += run.IsFinished();
      tally.deaths += explorer.deaths;
      diary << (run.IsFinished() ? "wins " : "LOSES") << explorer.diary << "\n";
    }
    diary << fmt::format("{}: of {} runs {} reach the boss and {} the chest; {} heroes fall\n",
                         choosesWell ? "choosing well" : "choosing at random", kRuns, tally.atTheBoss, tally.chests,
                         tally.deaths);
    return tally;
  };
  const Tally well = playRuns(true), atRandom = playRuns(false);
  EXPECT_GE(well.atTheBoss, kRuns * 3 / 4);
  EXPECT_GE(well.deaths, kRuns);
  EXPECT_GT(well.chests, atRandom.chests);
}

}  // namespace
}  // namespace morvane::app
