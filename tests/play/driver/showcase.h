#pragma once
// A single template on an otherwise empty stage, to look at while it is being made: a screen, a part of one, a thing of
// the world, or a whole scene.
#include "engine/engine.h"

namespace morvane::app {

// In place of the scene that is there.
void Show(const Template& which, Engine& engine, const AssetStore& content);

}  // namespace morvane::app
