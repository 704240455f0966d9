#pragma once
// The classes of the labyrinth's screens and scene that content may name.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::views {

ComponentClasses LabyrinthViewComponents();
AssetClasses LabyrinthViewAssets();

}  // namespace morvane::views
