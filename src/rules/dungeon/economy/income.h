#pragma once
// How fast a dungeon earns, and what it earned while the player was away.
#include <string_view>
#include <vector>

#include "gamestate/transactions/dungeon.h"
#include "rules/dungeon/economy/time_list.h"

namespace morvane::rules {

class Dungeon;

// The three stages that every crystal passes.
enum class BottleneckType : int32_t { Battles, Wisps, Crystal };
EnumNames NamesOf(BottleneckType);

// Crystals a minute: what the areas produce, the wisps carry and the fountain converts.
struct IncomeRates {
  double battles = 0;
  double wisps = 0;
  double crystal = 0;

  double Income() const { return std::min({battles, wisps, crystal}); }
  BottleneckType GetBottleneckType() const;
  float GetEfficiency(BottleneckType stage) const;  // compared with the fastest stage, which has 1
};

// The crystals of a dungeon, and the cash that they became.
struct SimulationResult {
  std::vector<AreaSnapshot> areaSnapshots;
  double crystalFountainBalance = 0;
  double actualReward = 0;
};

// What happens to the crystals while nobody looks. `boosts` says by how much the cash is multiplied, and for how long.
SimulationResult SimulateIdleReward(const Dungeon& dungeon, const TimeList& boosts);

}  // namespace morvane::rules
