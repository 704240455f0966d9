// What a restore of a very large game costs: from the login until the game is on the disk. The aim is a second, in
// frames short enough for the status line to move. The server's own work is not counted.
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "../tests/foundation/own_folder.h"
#include "foundation/base/log.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/transactions/progress.h"
#include "server/stand_in.h"
#include "services/backend/backend.h"

namespace morvane::services {
namespace {

using Time = std::chrono::steady_clock;
double MillisecondsSince(Time::time_point start) {
  return std::chrono::duration<double, std::milli>(Time::now() - start).count();
}

// Reads long messages on another thread, as the game does. The server works between two frames.
class DirectNetwork final : public Network {
 public:
  explicit DirectNetwork(server::StandIn& server)
      : server_(server), peer_(server.Accept([this](std::string text) { down_.push_back(std::move(text)); })) {}

  std::unique_ptr<Transport> Connect(const std::string&) override { return std::make_unique<Wire>(*this); }
  void Serve() {
    for (const std::string& text : std::exchange(up_, {})) server_.Receive(*peer_, text);
  }

 private:
  struct Wire final : Transport {
    explicit Wire(DirectNetwork& network) : net(network) {}
    bool IsOpen() const override { return true; }
    std::optional<std::string> Failure() const override { return {}; }
    void Send(std::string text) override { net.up_.push_back(std::move(text)); }
    std::optional<std::string> Receive() override {
      if (net.down_.empty()) return {};
      std::string text = std::move(net.down_.front());
      net.down_.pop_front();
      return text;
    }
    DirectNetwork& net;
  };

  server::StandIn& server_;
  std::deque<std::string> up_, down_;
  std::shared_ptr<server::StandIn::Peer> peer_;
};

server::StoredGame LargeGame() {
  Random random(1);
  server::StoredGame game = {.version = 100'000};
  InitGameTransaction{.installDate = 1, .installVersion = "1.0.0"}.Apply(game.database);
  RewardsContainer all;
  for (int i = 0; i < 2000; ++i) all.AddReward(HeroData(random.Guid(), "warrior", 60, Rarity::Epic));
  for (int i = 0; i < 5000; ++i) all.AddReward(GearData{.instanceId = random.Guid(), .gearId = "flame_sword"});
  all.ApplyRewards(game.database, 5);
  game.database.SetSequenceToken("token");
  return game;
}

void RestoreALargeGame(benchmark::State& state) {
  SetLogSink([](LogSeverity, std::string_view) {});
  ManualClock clock;
  server::StandIn server(clock);
  const std::string user = server.store.AddUser();
  server.store.SetGame(user, LargeGame());
  const OwnFolder folder;
  double longestFrame = 0;
  for (auto _ : state) {
    DiskFiles files(folder.path);
    SecretStore secrets;
    RoutineLoop loop;
    TransactionDBManager db(files, secrets, loop, true);
    for (const RoutineId start = db.Run(db.Initialize()); start.Runs();) loop.StepEndOfFrame();
    DirectNetwork network(server);
    Backend backend(db, secrets, files, clock, {.url = "ws://localhost", .network = &network});

    Restore restore = backend.BeginRestore({user, server.store.NewPassword(user)});
    double total = 0;
    while (!restore.GetResult()) {
      network.Serve();
      const Time::time_point start = Time::now();
      clock.Advance(1 / 60.);
      backend.Step(1 / 60.f);
      restore.Step();
      longestFrame = std::max(longestFrame, MillisecondsSince(start));
      std::this_thread::sleep_until(start + std::chrono::microseconds(16'667));
      total += MillisecondsSince(start);
    }
    if (db.Live().inventory.heroes.heroes.size() != 2000) state.SkipWithError("the game was not restored");
    state.SetIterationTime(total / 1000);
  }
  state.counters["longest_frame_ms"] = longestFrame;
}
BENCHMARK(RestoreALargeGame)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace morvane::services
