// What a frame costs while a screen of the village only counts down. The aim is that it allocates nothing.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/village.h"
#include "measured_game.h"

namespace morvane::app {
namespace {

void QuietFrameInTheVillage(benchmark::State& state, ScreenLink door) {
  MeasuredGame player;
  player.Play(300);
  const int32_t now = ToUnixtime(player.clock.UtcNow());
  for (const char* id : {"dungeon_02", "dungeon_03"}) {
    player.Apply(DungeonUnlockTransaction_v2{"location_01", id, 0, now});
  }
  player.Apply(VillageSiegeHuntBattleStartTransaction{.staminaTimestamp = now});
  Open(ScreenLink::Village);
  Open(door, {.id = "vermin_hunt"});
  player.Play(120);

  int64_t allocating = 0;
  for (auto _ : state) {
    const long before = allocations;
    player.Frame();
    allocating += allocations != before;
  }
  // Only those in which a number or a countdown changes, one in sixty at most.
  state.counters["framesThatAllocate"] = static_cast<double>(allocating);
}
BENCHMARK_CAPTURE(QuietFrameInTheVillage, siege, ScreenLink::VillageSiege)->Iterations(600);
BENCHMARK_CAPTURE(QuietFrameInTheVillage, hunts, ScreenLink::VillageHunt)->Iterations(600);
BENCHMARK_CAPTURE(QuietFrameInTheVillage, levels, ScreenLink::HuntSelection)->Iterations(600);
BENCHMARK_CAPTURE(QuietFrameInTheVillage, door, ScreenLink::Labyrinth)->Iterations(600);
BENCHMARK_CAPTURE(QuietFrameInTheVillage, shop, ScreenLink::LabyrinthShop)->Iterations(600);

}  // namespace
}  // namespace morvane::app
