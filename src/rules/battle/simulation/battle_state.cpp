#include "rules/battle/simulation/battle_state.h"

namespace morvane::rules {

BattleEntity* BattleState::GetEntity(EntityId id) const {
  for (BattleEntity& entity : Entities()) {
    if (entity.id == id) return &entity;
  }
  return nullptr;
}

}  // namespace morvane::rules
