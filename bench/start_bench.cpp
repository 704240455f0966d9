// How long a returning player waits: from nothing to the dungeon that can be touched, intro included, with 5,000
// transactions in the log and a server that hangs. The aim is three seconds. The counters are the milliseconds that
// the frames of each step worked, where that is more than two.
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "app/boot_context.h"
#include "app/game.h"
#include "foundation/base/log.h"
#include "foundation/storage/memory_files.h"
#include "gamestate/transactions/progress.h"
#include "server/simulated_network.h"

namespace morvane::app {
namespace {

void StartOfAReturningPlayer(benchmark::State& state) {
  using Time = std::chrono::steady_clock;
  SetLogSink([](LogSeverity, std::string_view) {});
  SystemClock clock;
  SecretStore secrets;
  server::StandIn server(clock);
  server::SimulatedNetwork network(server, clock);
  const Game::Settings settings = {
      .offScreen = true, .intro = true, .server = server::SimulatedNetwork::kUrl, .network = &network};

  MemoryFiles saved;
  {
    Game game(clock, saved, secrets, settings);
    while (!game.HasStarted()) game.engine.Frame(0.1f, false);
    for (int i = 0; i < 5000; ++i) (void)game.database.ApplyTransaction(TutorialSetIdTransaction{"step"});
  }
  network.reach = server::SimulatedNetwork::Reach::Hangs;

  std::map<std::string, double> worked;
  for (auto _ : state) {
    MemoryFiles files = saved;
    const Time::time_point start = Time::now();
    const auto since = [](Time::time_point then) { return std::chrono::duration<double>(Time::now() - then).count(); };
    Game game(clock, files, secrets, settings);
    worked["Content"] += since(start);
    for (Time::time_point last = Time::now(); !game.HasStarted();) {
      const auto seconds = static_cast<float>(since(last));
      last = Time::now();
      game.engine.Frame(seconds, false);
      worked[BootContext::Instance() ? std::string(BootContext::Instance()->CurrentStep()) : "Dungeon"] += since(last);
      std::this_thread::sleep_until(last + std::chrono::microseconds(16'667));
    }
    state.SetIterationTime(since(start));
  }
  for (const auto& [step, seconds] : worked) {
    const double milliseconds = 1000 * seconds / static_cast<double>(state.iterations());
    if (milliseconds > 2) state.counters[step] = milliseconds;
  }
}
BENCHMARK(StartOfAReturningPlayer)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace morvane::app
