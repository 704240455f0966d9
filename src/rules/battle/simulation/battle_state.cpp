#include "rules/battle/simulation/battle_state.h"

namespace morvane::rules {

BattleEntity* BattleState::GetEntity(EntityId id) const {
  for (BattleEntity& entity : Entities()) {
    if (entity.id == id) return &entity;
  }
  return nullptr;
}

std::vector<HeroStateData> BattleState::HeroStates() const {
  std::vector<HeroStateData> states;
  for (const BattleEntity& entity : Entities()) {
    if (entity.db.id.empty()) continue;
    states.push_back({entity.db.id, static_cast<float>(entity.HealthFraction()), entity.ActionPoints()});
  }
  return states;
}

}  // namespace morvane::rules
