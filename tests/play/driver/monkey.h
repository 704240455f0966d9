#pragma once
// A player without a plan. It writes a play text, line by line: whatever it breaks can be played again.
#include <map>
#include <string>

#include "app/game.h"

namespace morvane::app {

class Monkey {
 public:
  explicit Monkey(uint32_t seed) : luck_(seed) {}

  // A line such as "tap 270,480". Mostly it reaches for what can be touched, and `aim` is its name.
  std::string NextStep(const Engine& engine);
  std::string aim;

 private:
  std::string Place(const Engine& engine);

  Random luck_;
  std::map<std::string, int> touched_;  // how often, by name: it is curious
  std::string last_ = "wait 1s";
};

// What no step may lead to, such as debts. "" when all is well.
std::string FindFault(const Game& game);

}  // namespace morvane::app
