#pragma once
// Who can be aimed at. Ties go to whoever came first.
#include <cstdint>
#include <glm/vec2.hpp>
#include <optional>
#include <vector>

#include "rules/battle/simulation/battle_simulation.h"

namespace morvane::rules {

using EntityList = std::vector<EntityRef, Reused<EntityRef>>;

inline constexpr float kMaxRange = 1000;  // anywhere on the battlefield

enum class TargetType : int32_t {
  Default,  // first the taunter, then the opposite in the formation, then the nearest
  Random,   // anywhere
};
EnumNames NamesOf(TargetType);

float Distance(glm::vec2 a, glm::vec2 b);
glm::vec2 Direction(glm::vec2 from, glm::vec2 to);  // of length 1, or 0 when there is none
glm::vec2 Shortened(glm::vec2 way, float length);   // to at most this length

inline bool IsTargetOf(const BattleEntity& entity, const BattleEntity& target) {
  return target.CanBeTargeted() && target.teamId != entity.teamId;
}
inline bool IsFriendOf(const BattleEntity& entity, const BattleEntity& other) {  // and of itself
  return other.CanBeTargeted() && other.teamId == entity.teamId;
}

EntityList GetTargets(BattleSimulation& battle, const BattleEntity& entity, TargetType type, int32_t count,
                      float range);
// Whether `GetTargets` by default finds anybody.
bool HasTarget(const BattleState& state, const BattleEntity& entity, float range);
// The same, as if nobody taunted.
bool HasEnemyInRange(const BattleState& state, const BattleEntity& entity, float range);

// Whom to walk to.
BattleEntity* GetMovementTarget(const BattleState& state, const BattleEntity& entity);
BattleEntity* GetFormationTarget(const BattleState& state, const BattleEntity& entity, float range);
BattleEntity* GetNearestTarget(const BattleState& state, const BattleEntity& entity, float range);
EntityList GetRandomTarget(BattleSimulation& battle, const BattleEntity& entity, int32_t count);
EntityList GetRandomTeamTarget(BattleSimulation& battle, const BattleEntity& entity, int32_t count);

// The teams that still stand.
struct RemainingTeams {
  bool isDecided = true;        // fewer than two
  std::optional<int32_t> last;  // the only one
};
RemainingTeams GetRemainingTeams(const BattleState& state);

}  // namespace morvane::rules
