#pragma once
// The classes of this library that designers fill.
#include "foundation/content/asset_store.h"

namespace morvane::gamestate {

AssetClasses GamestateAssets();

}  // namespace morvane::gamestate
