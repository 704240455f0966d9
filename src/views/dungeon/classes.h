#pragma once
// The classes of the dungeon, its screens, the map and the village that content may name.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::views {

ComponentClasses DungeonViewComponents();
AssetClasses DungeonViewAssets();

}  // namespace morvane::views
