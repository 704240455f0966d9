// What a frame costs while a screen of the village only counts down. The aim is that it allocates nothing.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "app/game.h"
#include "foundation/base/log.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/village.h"

namespace morvane::app {
namespace {

void QuietFrameInTheVillage(benchmark::State& state, ScreenLink door) {
  SetLogSink([](LogSeverity, std::string_view) {});
  ManualClock clock;
  MemoryFiles files;
  SecretStore secrets;
  Game game(clock, files, secrets, {.offScreen = true});
  const auto frame = [&] {
    clock.Advance(1 / 60.0);
    game.engine.Frame(1 / 60.f, false);
  };
  for (int i = 0; i < 600; ++i) frame();
  if (!game.HasStarted()) return state.SkipWithError("the game did not start");
  const int32_t now = ToUnixtime(clock.UtcNow());
  for (const char* id : {"dungeon_02", "dungeon_03"}) {
    (void)game.database.ApplyTransaction(DungeonUnlockTransaction_v2{"location_01", id, 0, now});
  }
  (void)game.database.ApplyTransaction(VillageSiegeHuntBattleStartTransaction{.staminaTimestamp = now});
  Open(ScreenLink::Village);
  Open(door, {.id = "vermin_hunt"});
  for (int i = 0; i < 120; ++i) frame();

  int64_t allocating = 0;
  for (auto _ : state) {
    const long before = allocations;
    frame();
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
