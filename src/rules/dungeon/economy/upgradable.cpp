#include "rules/dungeon/economy/upgradable.h"

#include <algorithm>

#include "foundation/base/event_bus.h"
#include "foundation/ports.h"
#include "rules/dungeon/cheat_state.h"
#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

int32_t Upgradable::Level() const { return std::max(1, std::min(HasTaps() ? taps_.level : StoredLevel(), MaxLevel())); }

double Upgradable::GetCost(int32_t level) const {
  const Price& price = price_.Get(dungeon.game, [this] {
    return Price{&CostFn(), CostFactor(), dungeon.GetCompletedCostMultiplier()};
  });
  return price.curve->GetValue(level) * price.factor * price.completedFactor;
}
double Upgradable::GetAccumulatedCost(int32_t level) const {
  double cost = 0;
  for (int32_t l = 1; l < level; ++l) cost += GetCost(l);
  return cost;
}

bool Upgradable::CanUpgrade(int32_t level) const {
  return level > 0 && level < MaxLevel() && GetCost(level) <= dungeon.Cash();
}

bool Upgradable::TriggerUpgrade() {
  const int32_t level = Level();
  if (!CanUpgrade(level)) return false;
  const double cost = GetCost(level);
  taps_ = {taps_.cost + cost, level + 1, taps_.count + 1};
  dungeon.spent_ += cost;
  dungeon.game.Touch();

  const bool isMilestone = Milestones().IsMilestone(level + 1);
  if (isMilestone) TrackEvent(MilestoneEvent() + std::to_string(level + 1));
  if (CheatState::IsOn(&CheatState::botMode)) ForceApply();
  if (isMilestone) NotifyAll(MilestoneReachedMessage{});
  return true;
}

bool Upgradable::ForceApply() { return dungeon.StoreTaps(*this); }

Upgradable::Goal Upgradable::GetGoal() const {
  const int32_t level = Level();
  const int32_t last = Milestones().GetCurrentMilestone(level);
  if (level >= MaxLevel()) return {.level = last};
  const int32_t milestone = Milestones().GetNextMilestone(level);
  const int32_t next = milestone < 0 ? MaxLevel() : milestone;
  const auto way = static_cast<float>(next - last);
  return {next, static_cast<float>(level - last) / way, std::clamp(way / 3, 6.0f, 45.0f)};
}

}  // namespace morvane::rules
