// What the player would feel of the database: each action, the start after long offline play, the first minutes with
// the server back.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "../tests/foundation/own_folder.h"
#include "foundation/base/log.h"
#include "foundation/storage/memory_files.h"
#include "gamestate/database/transaction_db_manager.h"
#include "gamestate/transactions/dungeon.h"

using namespace morvane::gamestate;

namespace {

double Milliseconds(const auto& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

struct Game {
  explicit Game(Files& files) : db(files, secrets, loop, true) {
    SetLogSink([](LogSeverity, std::string_view) {});
    RoutineId start;
    longestFrame = Milliseconds([&] { start = db.Run(db.Initialize()); });
    while (start.Runs()) longestFrame = std::max(longestFrame, Milliseconds([&] { loop.StepEndOfFrame(); }));
    loop.Sweep();
  }
  SecretStore secrets;
  RoutineLoop loop;
  TransactionDBManager db;
  double longestFrame = 0;
};

DungeonAutoSaveTransaction_v2 AutoSave(int number) {
  DungeonAutoSaveTransaction_v2 save = {"location_01", "dungeon_01", 0, number * 1.5, 12, number};
  for (const char* area : {"area_01", "area_02", "area_03", "area_04", "area_05", "area_06"}) {
    save.areaSnapshots.push_back({area, number * 0.5});
  }
  return save;
}

// A data folder of its own, in which the player was offline for this many saves.
struct Folder {
  explicit Folder(int saves) {
    MemoryFiles quick;
    {
      Game game(quick);
      for (int i = 0; i < saves; ++i) (void)game.db.ApplyTransaction(AutoSave(i));
    }
    files.emplace(folder.path);
    for (const auto& [name, bytes] : quick.files) (void)files->Write(name, bytes);
  }
  const OwnFolder folder;
  std::optional<DiskFiles> files;
};

void ApplyOneTransaction(benchmark::State& state) {
  Folder folder(1);
  Game game(*folder.files);
  std::vector<double> times;
  for (auto _ : state) {
    times.push_back(Milliseconds([&] {
      if (!game.db.ApplyTransaction(AutoSave(1))) state.SkipWithError("refused");
    }));
  }
  std::sort(times.begin(), times.end());
  state.counters["median_ms"] = times[times.size() / 2];
  state.counters["p99_ms"] = times[times.size() * 99 / 100];
}
BENCHMARK(ApplyOneTransaction)->Iterations(2000)->Unit(benchmark::kMillisecond);

void StartWithLongLog(benchmark::State& state) {
  Folder folder(static_cast<int>(state.range(0)));
  double longest = 0;
  for (auto _ : state) {
    const Game game(*folder.files);
    if (!game.db.IsReady()) state.SkipWithError("not ready");
    longest = std::max(longest, game.longestFrame);
  }
  state.counters["longest_frame_ms"] = longest;
}
BENCHMARK(StartWithLongLog)->Arg(10'000)->Arg(100'000)->Unit(benchmark::kMillisecond);

void DrainLongLog(benchmark::State& state) {
  double longest = 0;
  for (auto _ : state) {
    state.PauseTiming();
    Folder folder(static_cast<int>(state.range(0)));
    Game game(*folder.files);
    state.ResumeTiming();
    for (uint64_t confirmed = 0; confirmed < game.db.LatestLiveTransaction(); confirmed += 50) {
      longest = std::max(longest, Milliseconds([&] {
                           benchmark::DoNotOptimize(game.db.GetTransactions(confirmed, 50));
                           game.db.ApplyAckTransactions(confirmed + 50);
                         }));
    }
    if (game.db.LatestAckTransaction() != game.db.LatestLiveTransaction()) state.SkipWithError("not drained");
  }
  state.counters["longest_frame_ms"] = longest;
}
BENCHMARK(DrainLongLog)->Arg(5'000)->Arg(20'000)->Iterations(1)->Unit(benchmark::kMillisecond);

void ConfirmLargeInventory(benchmark::State& state) {
  Folder folder(1);
  GameDatabase rich;
  rich.SetSequenceToken("token");
  rich.inventory.databaseVersion = 1;
  for (int i = 0; i < 300; ++i)
    rich.inventory.heroes.SetHero({"hero " + std::to_string(i), "drummer", i, Rarity::Epic});
  for (int i = 0; i < 2000; ++i)
    rich.inventory.gear.AddGear({.instanceId = "gear " + std::to_string(i), .gearId = "sword"});
  Game game(*folder.files);
  if (!game.db.RestoreFromServer(rich)) state.SkipWithError("not restored");
  const RoutineId start = game.db.Run(game.db.Initialize());
  while (start.Runs()) game.loop.StepEndOfFrame();
  for (auto _ : state) {
    if (!game.db.ApplyTransaction(AutoSave(1))) state.SkipWithError("refused");
    game.db.ApplyAckTransactions(game.db.LatestLiveTransaction());
  }
}
BENCHMARK(ConfirmLargeInventory)->Unit(benchmark::kMillisecond);

}  // namespace
