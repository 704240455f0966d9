#pragma once
// For whoever puts quests into an order: what a player spends, from a new dungeon on, until he reaches the goal.
#include "rules/dungeon/progress/quests.h"

namespace morvane::rules {

struct QuestEstimate {
  double costRequired = 0;
  int32_t upgradesRequired = 0;
  int32_t battlesRequired = 0;
};
QuestEstimate Estimate(const Quest& quest);

// Among the quests of its kind.
double GetSortValue(const Quest& quest);

}  // namespace morvane::rules
