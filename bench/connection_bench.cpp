// What the player would feel of the server: a long log that drains, frames in which nothing happens, and a day offline.
#include <benchmark/benchmark.h>

#include <atomic>
#include <thread>

#include "../tests/foundation/own_folder.h"
#include "allocations.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/progress.h"
#include "server/listener.h"
#include "server/simulated_network.h"
#include "services/backend/backend.h"

using namespace morvane::server;

namespace {

constexpr float kFrame = 1 / 60.f;

double Milliseconds(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) * 1000 + static_cast<double>(time.tv_nsec) / 1e6;
}

struct OnlineGame {
  OnlineGame(Files& files, const Clock& clock, const Backend::Settings& settings)
      : db(files, secrets, loop, true), backend(db, secrets, files, clock, settings) {
    SetLogSink([](LogSeverity, std::string_view) {});
    for (const RoutineId start = db.Run(db.Initialize()); start.Runs();) loop.StepEndOfFrame();
    loop.Sweep();
    if (db.LatestLiveTransaction() == 0) (void)db.ApplyTransaction(InitGameTransaction{.abGroup = "B", .mvid = "MV_1"});
  }
  void Connect() {
    backend.logs.Initialize();
    backend.LoadRemoteValues();
    backend.SignIn();
    backend.StartSync();
    backend.StartTelemetry();
  }
  void AutoSave(int number) {
    DungeonAutoSaveTransaction_v2 save = {"location_01", "dungeon_01", 0, number * 1.5, 12, number};
    for (const char* area : {"area_01", "area_02", "area_03"}) save.areaSnapshots.push_back({area, number * 0.5});
    (void)db.ApplyTransaction(save);
  }

  SecretStore secrets;
  RoutineLoop loop;
  TransactionDBManager db;
  Backend backend;
};

// A folder on the disk that counts what is written to it.
struct CountedFiles final : Files {
  explicit CountedFiles(const std::filesystem::path& folder) : disk(folder) {}
  bool Exists(const std::string& name) const override { return disk.Exists(name); }
  bool HasLink(std::string_view beginning) const override { return disk.HasLink(beginning); }
  std::optional<std::string> Read(const std::string& name) const override { return disk.Read(name); }
  std::optional<std::string> ReadPart(const std::string& name, uint64_t from, size_t size) const override {
    return disk.ReadPart(name, from, size);
  }
  bool Write(const std::string& name, std::string_view bytes) override { return disk.Write(name, Counted(bytes)); }
  bool Append(const std::string& name, std::string_view bytes) override { return disk.Append(name, Counted(bytes)); }
  bool Resize(const std::string& name, uint64_t size) override { return disk.Resize(name, size); }
  bool Rename(const std::string& from, const std::string& to) override { return disk.Rename(from, to); }
  bool Remove(const std::string& name) override { return disk.Remove(name); }
  std::future<bool> Beside(std::function<bool()> work) override { return disk.Beside(std::move(work)); }
  std::string_view Counted(std::string_view bytes) {
    written += bytes.size();
    return bytes;
  }

  DiskFiles disk;
  std::atomic<size_t> written = 0;
};

// A game that was offline for this many saves, and the stand-in behind a real socket. Both write to the disk.
struct Loopback {
  explicit Loopback(int saves) {
    MemoryFiles quick;
    {
      OnlineGame offline(quick, clock, {});
      for (int i = 0; i < saves; ++i) offline.AutoSave(i);
    }
    for (const auto& [name, bytes] : quick.files) (void)files.Write(name, bytes);
    device.emplace(files, clock, Backend::Settings{"ws://127.0.0.1:" + std::to_string(listener.Port())});
    device->Connect();
  }
  // At sixty frames a second.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int frame = 0; frame < 6000 && !isDone(); ++frame) {
      const double begin = Milliseconds(CLOCK_MONOTONIC), workedBefore = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
      device->backend.Step(kFrame);
      const double took = Milliseconds(CLOCK_MONOTONIC) - begin;
      longestWork = std::max(longestWork, Milliseconds(CLOCK_THREAD_CPUTIME_ID) - workedBefore);
      longestFrame = std::max(longestFrame, took);
      slowFrames += took > 8;
      std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(kFrame * 1000 - took));
    }
  }

  double longestFrame = 0, longestWork = 0;  // milliseconds, with and without waiting for the disk
  int slowFrames = 0;
  const OwnFolder folder;
  SystemClock clock;
  StandIn standIn{clock, folder / "users.sqlite"};
  Listener listener{standIn, {}};
  CountedFiles files{folder / "player"};
  std::optional<OnlineGame> device;
};

void SendLongLog(benchmark::State& state) {
  Loopback both(static_cast<int>(state.range(0)) - 1);
  OnlineGame& device = *both.device;
  both.PlayUntil([&] { return device.backend.account.IsStored(); });
  both.files.written = 0;
  both.longestFrame = both.longestWork = both.slowFrames = 0;
  const auto isDrained = [&] { return device.db.LatestAckTransaction() == device.db.LatestLiveTransaction(); };
  for (auto _ : state) both.PlayUntil(isDrained);
  state.counters["longest_frame_ms"] = both.longestFrame;
  state.counters["longest_work_ms"] = both.longestWork;
  state.counters["frames_above_8_ms"] = both.slowFrames;
  if (!isDrained()) state.SkipWithError("not drained");
  state.counters["bytes_written"] = static_cast<double>(both.files.written);
}
BENCHMARK(SendLongLog)
    ->Arg(5'000)
    ->Arg(10'000)
    ->Arg(20'000)
    ->Iterations(1)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

// The longest texts that may come, whole and in chunks, and floods of short ones that are all values.
void HostileServer(benchmark::State& state) {
  Loopback both(0);
  Backend& backend = both.device->backend;
  both.PlayUntil([&] { return backend.user.GetsPushes(); });
  both.longestFrame = both.longestWork = 0;
  const SocketDatagram longest = SocketDatagram::Of(UserPartition{std::string(kLongestMessage - 1000, 'x')});
  const SocketDatagram crowded = SocketDatagram::Of(SetProperties{std::vector<UserProperty>(2500)});
  const std::string user = backend.user.UserId();
  bool hasEnded = false;
  const Connection end = backend.socket.AddDatagramCallback<Pong>([&](const Pong&) { hasEnded = true; });
  both.listener.Do([&] {
    for (const size_t chunkSize : {size_t{30'000}, kLongestMessage / 2, SIZE_MAX}) {
      both.standIn.chunkSize = chunkSize;
      both.standIn.Push(user, longest);
    }
    for (int i = 0; i < 200; ++i) both.standIn.Push(user, crowded);
    both.standIn.Push(user, SocketDatagram::Of(Pong{}));
  });
  for (auto _ : state) both.PlayUntil([&] { return hasEnded; });
  if (!hasEnded) state.SkipWithError("not all has come");
  state.counters["longest_frame_ms"] = both.longestFrame;
  state.counters["longest_work_ms"] = both.longestWork;
}
BENCHMARK(HostileServer)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

void QuietFrameWithServer(benchmark::State& state) {
  Loopback both(0);
  Backend& backend = both.device->backend;
  backend.sync.SetFastSyncMode(true);
  both.PlayUntil([&] { return backend.user.GetsPushes() && backend.socket.PendingCount() == 0; });
  if (!backend.socket.IsConnected()) state.SkipWithError("not connected");
  const long before = allocations;
  for (auto _ : state) backend.Step(kFrame);
  state.counters["allocations"] = static_cast<double>(allocations - before);
}
BENCHMARK(QuietFrameWithServer)->Iterations(1200);  // twenty seconds: the next report is due after thirty

void ReadRemoteValues(benchmark::State& state) {
  ServerConfigData config;
  config.overrides = {{"B"}};
  for (int32_t i = 0; i < 500; ++i) {
    const TypedConfigValue value = {"location_01.dungeon_01.area_" + std::to_string(i) + ".costFactor", {i * 0.5}};
    (i % 5 == 0 ? config.overrides[0].overrides : config.configValues).push_back(value);
  }
  ManualClock clock;
  MemoryFiles files;
  const OnlineGame device(files, clock, {.authoredValues = &config});
  const char* const keys[] = {"location_01.dungeon_01.area_5.costFactor", "location_01.dungeon_01.area_6.costFactor",
                              "location_01.dungeon_02.area_6.costFactor"};  // of the group, of all, of nobody
  const long before = allocations;
  size_t next = 0;
  for (auto _ : state) benchmark::DoNotOptimize(RemoteValue(keys[next++ % 3], 1.0));
  state.counters["allocations"] = static_cast<double>(allocations - before);
}
BENCHMARK(ReadRemoteValues)->Iterations(100'000);

// With a report in every second.
void TenHoursWithTheServerAway(benchmark::State& state) {
  ManualClock clock;
  StandIn standIn(clock);
  SimulatedNetwork network(standIn, clock);
  network.reach = SimulatedNetwork::Reach::Away;
  MemoryFiles files;
  OnlineGame device(files, clock, {SimulatedNetwork::kUrl, &network});
  device.Connect();
  size_t pending = 0, waiting = 0;
  for (auto _ : state) {
    for (int second = 0; second < 10 * 3600; ++second) {
      TrackEvent("event");
      TrackDelayedButton("button");
      SyncUserProperties({{"second", std::to_string(second)}});
      if (second % 10 == 0) device.AutoSave(second);
      clock.Advance(1);
      device.backend.Step(1);
      pending = std::max(pending, device.backend.socket.PendingCount());
      waiting = std::max(waiting, device.backend.telemetry.WaitingCount());
    }
  }
  state.counters["most_requests"] = static_cast<double>(pending);
  state.counters["most_waiting_batches"] = static_cast<double>(waiting);
  state.counters["log_lines"] = static_cast<double>(device.backend.logs.Count());
}
BENCHMARK(TenHoursWithTheServerAway)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
