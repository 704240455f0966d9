#pragma once
// The classes of this folder that content may name.
#include "foundation/content/asset_store.h"

namespace morvane::rules {

AssetClasses ShopAssets();
Kinds ShopConditions();

}  // namespace morvane::rules
