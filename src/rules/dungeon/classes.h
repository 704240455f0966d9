#pragma once
// The classes of content that belong to dungeons, and their conditions.
#include "foundation/content/asset_store.h"
#include "foundation/content/main_config.h"
#include "foundation/flow/script_classes.h"

namespace morvane::rules {

AssetClasses DungeonAssets();
Kinds DungeonConditions();

// For the content check: what the sections of a main configuration must know of each other.
void CheckDungeons(const MainConfig& config, Problems& problems);

}  // namespace morvane::rules
