#include <gtest/gtest.h>

#include "arena.h"

namespace morvane::rules {

TEST(BattleSimulation, RunsToTheEnd) {
  Arena arena;
  const HeroConfig& strong = arena.Type(100, 20);
  const HeroConfig& weak = arena.Type(100, 10);
  arena.Add(strong, 0, {5, 0});
  arena.Add(weak, 1, {-5, 0});
  arena.Play();
  arena.RunTo(120);
  for (const auto& m : arena.log) puts(ToString(m).c_str());
}

}  // namespace morvane::rules
