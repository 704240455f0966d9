// The whole game late on, with every door open: a frame in which nothing happens, and the start with its memory.
#include <benchmark/benchmark.h>

#include <fstream>

#include "allocations.h"
#include "gamestate/transactions/adventure.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/heroes.h"
#include "measured_game.h"

namespace morvane::app {
namespace {

struct LateGame : MeasuredGame {
  LateGame() {
    HeroSummonTransaction_v4 summon;
    for (int i = 0; i < 100; ++i)
      summon.heroes.emplace_back(std::to_string(i), i % 2 ? "mage" : "warrior", 40, Rarity::Epic);
    Apply(summon);
    for (const char* id : {"dungeon_02", "dungeon_03"}) {
      Apply(DungeonUnlockTransaction_v2{.locationId = "location_01", .dungeonId = id});
    }
    const Dungeon& last = *game->rules->Find("location_01", "dungeon_03");
    for (const AdventurePath& path : last.adventure.paths) {
      Apply(DungeonAdventureBattleTransaction_v3{"location_01", last.Id(), path.config.pathId, 4});
    }
    for (const DungeonArea& area : last.areas) {
      Apply(DungeonAreaUpgradeTransaction{
          .locationId = "location_01", .dungeonId = last.Id(), .areaId = area.Id(), .level = 50, .upgradeCount = 49});
    }
  }
};

// Rules and layout alone, and with the picture. Fighters fall and numbers change meanwhile, so some frames allocate.
void FrameOfALateGame(benchmark::State& state) {
  const bool draws = state.range(0);
  LateGame late;
  late.Start(false);
  for (int i = 0; i < 1800; ++i) late.Frame(draws && i > 1760);
  double allocating = 0;
  for (auto _ : state) {
    const long before = allocations;
    late.Frame(draws);
    allocating += allocations > before;
  }
  if (!draws) state.counters["allocating"] = benchmark::Counter(allocating, benchmark::Counter::kAvgIterations);
}
BENCHMARK(FrameOfALateGame)
    ->Arg(0)
    ->Arg(1)
    ->Iterations(600)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

// Of the whole process: run this one alone.
double ResidentMegabytes() {
  double pages = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> pages >> resident;
  return resident * 4096 / 1e6;
}

// Without the intro, every frame drawn, and none waited for.
void StartOfALateGame(benchmark::State& state) {
  LateGame late;
  for (auto _ : state) late.Start(true);
  state.counters["MB"] = ResidentMegabytes();
}
BENCHMARK(StartOfALateGame)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace morvane::app
