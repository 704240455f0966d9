#pragma once
// The classes of this folder that content may name.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::views {

ComponentClasses BattleViewComponents();
AssetClasses BattleViewAssets();

}  // namespace morvane::views
