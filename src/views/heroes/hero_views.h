#pragma once
// The classes of this folder that content may name.
#include "engine/component_class.h"
#include "foundation/asset_store.h"

namespace morvane::views {

ComponentClasses HeroViewComponents();
AssetClasses HeroViewAssets();

}  // namespace morvane::views
