#include <gtest/gtest.h>

#include "arena.h"

namespace morvane::rules {

static std::vector<std::string> Fight(int32_t seed, std::vector<double> pauses = {}) {
  Arena arena(seed);
  MoveAction walk;
  HeroConfig& hero = arena.Type(300, 20);
  hero.moveAction = &walk;
  hero.balancing.dodgePercentage = 0.2;
  hero.balancing.criticalChance = 0.2;
  const BattleEntity& first = arena.Add(hero, 0, {6, 0});
  for (int i = 1; i < 5; ++i) arena.Add(hero, i % 2, {i % 2 ? -6 : 6, i});
  for (const double pause : pauses) {
    arena.RunTo(pause);
    arena.battle.OnPause();
    arena.battle.OnPlay();
  }
  arena.RunTo(120);
  std::vector<std::string> lines;
  for (BattleMessage& message : arena.log) lines.push_back(ToString(message));
  const std::string offset = std::to_string(static_cast<uint32_t>(first.id));
  lines.push_back(std::to_string(arena.battle.State().Time()));
  return lines;
}

TEST(BattleSimulation, Runs) {
  const auto a = Fight(5);
  for (auto& l : a) puts(l.c_str());
}

}  // namespace morvane::rules
