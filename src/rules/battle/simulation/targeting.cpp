#include "rules/battle/simulation/targeting.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "rules/battle/actions/attack_action.h"
#include "rules/battle/config/hero_config.h"

namespace morvane::rules {

EnumNames NamesOf(TargetType) {
  static constexpr const char* kNames[] = {"Default", "Random"};
  return MakeNames(kNames);
}

float Distance(glm::vec2 a, glm::vec2 b) { return glm::distance(a, b); }
glm::vec2 Direction(glm::vec2 from, glm::vec2 to) {
  const float length = Distance(from, to);
  return length > 0 ? (to - from) / length : glm::vec2(0);
}
glm::vec2 Shortened(glm::vec2 way, float length) {
  const float is = glm::length(way);
  return is > length ? way / is * length : way;
}

// The nearest that `test` lets through, within the range.
template <class Test>
static BattleEntity* Nearest(const BattleState& state, glm::vec2 to, float range, Test test) {
  BattleEntity* nearest = nullptr;
  float shortest = range;
  for (BattleEntity& entity : state.Entities()) {
    if (!test(entity)) continue;
    const float distance = Distance(to, entity.position);
    if (nearest ? distance >= shortest : distance > shortest) continue;
    nearest = &entity;
    shortest = distance;
  }
  return nearest;
}

BattleEntity* GetNearestTarget(const BattleState& state, const BattleEntity& entity, float range) {
  return Nearest(state, entity.position, range, [&](const BattleEntity& e) { return IsTargetOf(entity, e); });
}

BattleEntity* GetFormationTarget(const BattleState& state, const BattleEntity& entity, float range) {
  for (BattleEntity& e : state.Entities()) {
    if (e.formationIdx == entity.formationIdx && IsTargetOf(entity, e) && Distance(entity.position, e.position) < range)
      return &e;
  }
  return nullptr;
}

// None when nobody taunts, or somebody who is gone.
static BattleEntity* GetTaunter(const BattleState& state, const BattleEntity& entity) {
  if (entity.tauntedBy == EntityId::None) return nullptr;
  BattleEntity* taunter = state.GetEntity(entity.tauntedBy);
  return taunter && taunter->IsAlive() ? taunter : nullptr;
}

bool HasEnemyInRange(const BattleState& state, const BattleEntity& entity, float range) {
  for (const BattleEntity& e : state.Entities()) {
    if (IsTargetOf(entity, e) && Distance(entity.position, e.position) <= range) return true;
  }
  return false;
}

bool HasTarget(const BattleState& state, const BattleEntity& entity, float range) {
  if (const BattleEntity* taunter = GetTaunter(state, entity))
    return Distance(entity.position, taunter->position) <= range;
  return HasEnemyInRange(state, entity, range);
}

static EntityList GetDefaultTargets(const BattleState& state, const BattleEntity& entity, int32_t count, float range) {
  EntityList targets;
  const auto isNew = [&](const BattleEntity& e) {
    return std::none_of(targets.begin(), targets.end(), [&](const EntityRef& t) { return t.get() == &e; });
  };
  const auto add = [&](BattleEntity* e) {
    if (e) targets.push_back(e->shared_from_this());
    return e != nullptr;
  };
  const auto isShort = [&] { return std::ssize(targets) < count; };

  if (BattleEntity* taunter = GetTaunter(state, entity)) {
    if (Distance(entity.position, taunter->position) > range) return targets;
    add(taunter);
  }
  if (isShort()) {
    BattleEntity* opposite = GetFormationTarget(state, entity, range);
    if (opposite && isNew(*opposite)) add(opposite);
  }
  const auto isTarget = [&](const BattleEntity& e) { return IsTargetOf(entity, e) && isNew(e); };
  while (isShort() && add(Nearest(state, entity.position, range, isTarget))) {}
  return targets;
}

// Draws once for each pick.
template <class Test>
static EntityList Pick(BattleSimulation& battle, int32_t count, Test test) {
  EntityList candidates;
  for (BattleEntity& e : battle.State().Entities()) {
    if (test(e)) candidates.push_back(e.shared_from_this());
  }
  EntityList picked;
  for (; count > 0 && !candidates.empty(); --count) {
    const auto size = static_cast<int32_t>(candidates.size());
    const int32_t i = std::min(battle.Random().RandInt(size), size - 1);  // a source of fixed answers ignores the range
    picked.push_back(candidates[static_cast<size_t>(i)]);
    candidates.erase(candidates.begin() + i);
  }
  return picked;
}
EntityList GetRandomTarget(BattleSimulation& battle, const BattleEntity& entity, int32_t count) {
  return Pick(battle, count, [&](const BattleEntity& e) { return IsTargetOf(entity, e); });
}
EntityList GetRandomTeamTarget(BattleSimulation& battle, const BattleEntity& entity, int32_t count) {
  return Pick(battle, count, [&](const BattleEntity& e) { return IsFriendOf(entity, e); });
}

EntityList GetTargets(BattleSimulation& battle, const BattleEntity& entity, TargetType type, int32_t count,
                      float range) {
  count = std::max(count, 1);
  if (type == TargetType::Random) return GetRandomTarget(battle, entity, count);
  return GetDefaultTargets(battle.State(), entity, count, range);
}

BattleEntity* GetMovementTarget(const BattleState& state, const BattleEntity& entity) {
  if (entity.tauntedBy != EntityId::None) {
    BattleEntity* taunter = state.GetEntity(entity.tauntedBy);
    if (taunter && IsTargetOf(entity, *taunter) && Distance(entity.position, taunter->position) < kMaxRange)
      return taunter;
  }
  const AttackAction* attack = entity.config.defaultAttack.Get();
  if (attack && attack->IsRanged()) {
    if (BattleEntity* opposite = GetFormationTarget(state, entity, kMaxRange)) return opposite;
  }
  return GetNearestTarget(state, entity, kMaxRange);
}

RemainingTeams GetRemainingTeams(const BattleState& state) {
  std::optional<int32_t> last;
  for (const BattleEntity& entity : state.Entities()) {
    if (!entity.CanBeTargeted()) continue;
    if (last && *last != entity.teamId) return {false, {}};
    last = entity.teamId;
  }
  return {true, last};
}

}  // namespace morvane::rules
