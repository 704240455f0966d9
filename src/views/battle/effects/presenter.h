#pragma once
// Turns what happens in a battle into what is seen and heard: movements, effects, projectiles, numbers, sounds.
#include "rules/battle/simulation/battle_state.h"
#include "views/battle/fighters/entity_view_manager.h"

namespace morvane::views {

// One message of the simulation. The dead stay until the battle is over.
void Present(const BattleMessage& message, const BattleState& state, EntityViewManager& views);

// Shows a fighter who has just come, with his bar.
void PresentNewEntity(BattleEntity& entity, EntityViewManager& views);

// One message of an idle battle in a dungeon, where a part of it is enough: no numbers, no sounds, and blows only
// where the player looks.
void PresentIdle(const BattleMessage& message, const BattleState& state, EntityViewManager& views);

}  // namespace morvane::views
