#pragma once
// The classes of content that belong to dungeons, and their conditions.
#include "foundation/asset_store.h"
#include "foundation/script_classes.h"

namespace morvane::rules {

AssetClasses DungeonAssets();
Kinds DungeonConditions();

}  // namespace morvane::rules
