#pragma once
// A single template on an otherwise empty stage, to look at while it is being made.
#include <string_view>

#include "engine/engine.h"

namespace morvane::app {

// In place of the scene that is there. A part of the interface stands on a layer of its own, a thing of the world
// before a camera. False when there is no such template.
bool Show(Engine& engine, const AssetStore& content, std::string_view name);

}  // namespace morvane::app
