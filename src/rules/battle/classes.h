#pragma once
// The classes of content that belong to battles: fighters, what they can do, encounters.
#include "foundation/content/asset_store.h"

namespace morvane::rules {

AssetClasses BattleAssets();

}  // namespace morvane::rules
