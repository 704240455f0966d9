// What it costs in a quiet frame to ask whether a tutorial may start, for a player with 300 heroes who has seen none.
// The aim: 50 microseconds, and no allocation.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "gamestate/transactions/progress.h"
#include "measured_game.h"
#include "tutorial/runner.h"

namespace morvane::app {
namespace {

// Each condition of each tutorial is asked, also those behind one that does not hold: no frame asks more.
void TutorialStartConditions(benchmark::State& state) {
  MeasuredGame player;
  Game& game = *player.game;
  player.Play(120);
  TutorialSetIdWithRewardTransaction_v2 gift{.tutorialId = "gift"};
  for (int i = 0; i < 300; ++i) {
    gift.rewards->AddReward(HeroData(game.random.Guid(), i % 2 ? "warrior" : "archer", 1 + i % 20, Rarity::Common));
  }
  player.Apply(gift);
  player.Play(120);
  game.cheats.allTutorialsDone = false;

  const std::vector<const TutorialConfig*> tutorials = game.content.All<TutorialConfig>();
  const auto askAll = [&tutorials] {
    for (const TutorialConfig* tutorial : tutorials) {
      for (const GenericCondition& condition : tutorial->conditions.All())
        benchmark::DoNotOptimize(condition.Evaluate());
    }
  };
  askAll();
  const long before = allocations;
  for (auto _ : state) askAll();
  if (allocations > before) state.SkipWithError("a quiet frame allocates");
}
BENCHMARK(TutorialStartConditions)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace morvane::app
