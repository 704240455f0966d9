// What the player waits for at start-up, and what runs in loops: stored records and balancing curves.
#include <benchmark/benchmark.h>

#include "foundation/content/curve.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/digest.h"

using namespace morvane::foundation;

namespace {

// As large as an entry of the transaction log.
struct Entry {
  int32_t id = 12;
  uint64_t version = 1;
  DateTime time = DateTime::FromDate(2024, 1, 1, DateTime::Kind::Utc);
  std::string gameVersion = "1.0.0";
  std::string buildHash = "97b85a4";
  std::string lastToken = "q83vEjRWeJA=";
  std::string nextToken = "3q2+78r+uqs=";
  std::string locationId = "location_01";
  std::string dungeonId = "dungeon_01";
  std::vector<int32_t> levels = {10, 12, 9};
  double cash = 1e9;

  void Serialize(Archive& ar) {
    ar("id", id);
    ar("version", version);
    ar("time", time);
    ar("gameVersion", gameVersion);
    ar("buildHash", buildHash);
    ar("lastToken", lastToken);
    ar("nextToken", nextToken);
    ar("locationId", locationId);
    ar("dungeonId", dungeonId);
    ar("levels", levels);
    ar("cash", cash);
  }
};

void ReadLogOf100000(benchmark::State& state) {
  const std::string entry = Seal(ToBytes(Entry()));
  std::string log;
  for (int i = 0; i < 100'000; ++i) log += entry;
  for (auto _ : state) {
    std::string_view rest = log;
    while (const auto bytes = Unseal(rest)) {
      Entry read;
      if (!FromBytes(*bytes, read)) state.SkipWithError("damaged");
      benchmark::DoNotOptimize(read);
    }
  }
  state.SetBytesProcessed(static_cast<int64_t>(log.size()) * static_cast<int64_t>(state.iterations()));
}
BENCHMARK(ReadLogOf100000)->Unit(benchmark::kMillisecond);

void CurveValue(benchmark::State& state) {
  const BalancingBaseFn curve = {.type = BalancingBaseFnType::Expo,
                                 .levelOffset = 1,
                                 .baseValue = 10,
                                 .growth = 1.17,
                                 .multipliers = {{{10, 1.5}, {25, 1.5}, {50, 2}}}};
  int32_t level = 0;
  for (auto _ : state) benchmark::DoNotOptimize(curve.GetValue(++level % 75));
}
BENCHMARK(CurveValue);

}  // namespace
