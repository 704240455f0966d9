#pragma once
// The classes of content that belong to the labyrinth, the siege and the hunt.
#include "foundation/content/asset_store.h"

namespace morvane::rules {

AssetClasses ModeAssets();

}  // namespace morvane::rules
