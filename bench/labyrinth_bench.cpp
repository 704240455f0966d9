// What the player waits for in the labyrinth, with 500 heroes. The aims: 16 milliseconds for the first tap on a battle,
// 5 for the roster, and a quiet frame that allocates nothing.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "allocations.h"
#include "foundation/storage/binary_archive.h"
#include "gamestate/transactions/heroes.h"
#include "measured_game.h"
#include "ui/screens/screen_controller.h"
#include "views/modes/labyrinth/floor/labyrinth_manager.h"
#include "views/modes/labyrinth/handover.h"
#include "views/modes/labyrinth/labyrinth_context.h"

namespace morvane::app {
namespace {

// On a real disk: a tap waits for its log.
struct InTheLabyrinth : MeasuredGame {
  InTheLabyrinth() : MeasuredGame(std::make_unique<DiskFiles>(EmptyFolder())) {
    Play(60);
    const auto& types = game->rules->characters.characterConfigList;
    HeroSummonTransaction_v4 summon{.poolId = "main"};
    for (size_t i = 0; i < 500; ++i) {
      const HeroConfig& type = *types[i % types.size()];
      summon.heroes.emplace_back(game->random.Guid(), type.heroId, static_cast<int32_t>(1 + i % 20), type.baseRarity);
    }
    Apply(summon);
    EnterLabyrinth("default.v1");
    Play(300);
  }

  static std::filesystem::path EmptyFolder() {
    const std::filesystem::path folder = "build/labyrinth_bench";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
  }
};

// Nine enemies are rolled and stored, and their screen opens.
void FirstTapOnABattleNode(benchmark::State& state) {
  InTheLabyrinth player;
  for (auto _ : state) {
    LabyrinthManager::Instance()->GetNode("a1")->Clicked();
    player.Frame();
    state.PauseTiming();
    if (Menu().ScreenCount() != 1) state.SkipWithError("no screen has opened");
    Menu().PopAllScreens();
    player.Apply(LabyrinthNodeInfoSetBattleTransaction{"default.v1", "a1", {}});
    player.Play(60);
    state.ResumeTiming();
  }
}
BENCHMARK(FirstTapOnABattleNode)->Iterations(50)->Unit(benchmark::kMillisecond);

void RosterOfALabyrinth(benchmark::State& state) {
  InTheLabyrinth player;
  for (auto _ : state) benchmark::DoNotOptimize(player.game->rules->heroes.GetOrderedHeroList("default.v1"));
}
BENCHMARK(RosterOfALabyrinth)->Iterations(200)->Unit(benchmark::kMillisecond);

// From the change of scene until the floor stands, as after each battle. Nothing is drawn.
void EnteringTheLabyrinth(benchmark::State& state) {
  InTheLabyrinth player;
  for (auto _ : state) {
    player.game->ui.lifecycle.SwitchState(SceneMapping::Labyrinth);
    do player.Frame();
    while (!LabyrinthManager::Instance());
  }
}
BENCHMARK(EnteringTheLabyrinth)->Iterations(50)->Unit(benchmark::kMillisecond);

// The wounds of enemies stay until the run ends: this is the end of the 31st battle.
void StoringWounds(benchmark::State& state) {
  InTheLabyrinth player;
  LabyrinthHeroHealthSetTransaction wounds{"default.v1"};
  for (int battle = 0; battle <= 30; ++battle) {
    wounds.healthInfo.clear();
    for (int fighter = 0; fighter < 14; ++fighter) wounds.healthInfo.push_back({player.game->random.Guid(), 0.5f, 1});
    player.Apply(wounds);
  }
  for (auto _ : state) player.Apply(wounds);
  state.counters["bytes"] = static_cast<double>(ToBytes(LabyrinthContext::FindRun()->Stored()).size());
}
BENCHMARK(StoringWounds)->Iterations(50)->Unit(benchmark::kMillisecond);

void QuietLabyrinth(benchmark::State& state) {
  InTheLabyrinth player;
  player.Play(600);  // until its own music has begun
  const long before = allocations;
  for (auto _ : state) player.Frame();
  if (allocations > before) state.SkipWithError("a quiet frame allocates");
}
BENCHMARK(QuietLabyrinth)->Iterations(600)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace morvane::app
