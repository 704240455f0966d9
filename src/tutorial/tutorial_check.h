#pragma once
// For the content check: what would catch the player in a tutorial, or cheat him.
#include "engine/engine.h"
#include "foundation/content/asset_store.h"

namespace morvane::tutorial {

// Reports an interface id that nothing has, a tutorial that never records what its conditions ask, a circle of
// sub-tutorials, and a reward with gear that is drawn at random. Templates are put together, so it needs a running
// game.
void CheckTutorials(Engine& engine, AssetStore& content);

}  // namespace morvane::tutorial
