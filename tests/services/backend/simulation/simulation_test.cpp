// SEEDS=1-2000 runs many seeds. SEEDS=1234 runs that one, and prints its whole log.
#include "simulation.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

namespace morvane::services {
namespace {

TEST(Simulation, NothingIsLostWhateverFails) {
  const char* const chosen = std::getenv("SEEDS");
  uint32_t first = 0, last = 0;
  const bool isOne = std::sscanf(chosen ? chosen : "1-4", "%u-%u", &first, &last) == 1;
  std::map<std::string, int32_t> all;
  for (uint32_t seed = first; seed <= (isOne ? first : last); ++seed) {
    Simulation simulation(seed, isOne);
    simulation.Run();
    for (const std::string& violation : simulation.Violations()) ADD_FAILURE() << "SEEDS=" << seed << ": " << violation;
    for (const auto& [what, count] : simulation.counts) all[what] += count;
  }
  if (!chosen) return;
  for (const auto& [what, count] : all) std::printf("%8d %s\n", count, what.c_str());
}

TEST(Simulation, ASeedRepeatsItself) {
  const auto storyOf = [](uint32_t seed) {
    Simulation simulation(seed, false);
    simulation.Run();
    return simulation.Story();
  };
  EXPECT_EQ(storyOf(5), storyOf(5));
}

}  // namespace
}  // namespace morvane::services
