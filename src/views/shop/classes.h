#pragma once
// The classes of the shop, its offers and its videos that content may name.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::views {

ComponentClasses ShopViewComponents();
AssetClasses ShopViewAssets();

}  // namespace morvane::views
