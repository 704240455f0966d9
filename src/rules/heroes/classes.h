#pragma once
// The classes of content that belong to heroes, gear and summoning.
#include "foundation/content/asset_store.h"

namespace morvane::rules {

AssetClasses HeroAssets();

}  // namespace morvane::rules
