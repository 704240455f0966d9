#pragma once
// The classes of the heroes' screens that content may name.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::views {

ComponentClasses HeroViewComponents();
AssetClasses HeroViewAssets();

}  // namespace morvane::views
