#pragma once
// The classes of this folder that content may name.
#include "foundation/content/asset_store.h"

namespace morvane::services {

AssetClasses ServiceAssets();

}  // namespace morvane::services
