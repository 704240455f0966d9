#pragma once
// The classes of the village's screens that content may name.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::views {

ComponentClasses VillageViewComponents();
AssetClasses VillageViewAssets();

}  // namespace morvane::views
