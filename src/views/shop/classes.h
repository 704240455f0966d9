#pragma once
// What this folder brings into the game: the classes that content may name, and the ways to its screens.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"
#include "views/common/screen_links.h"

namespace morvane::views {

ComponentClasses ShopViewComponents();
AssetClasses ShopViewAssets();
void AddShopLinks(ScreenLinks& links);

}  // namespace morvane::views
