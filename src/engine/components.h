#pragma once
// The engine's own classes that designers may name.
#include "engine/component_class.h"
#include "foundation/asset_store.h"

namespace morvane::engine {

ComponentClasses EngineComponents();
AssetClasses EngineAssets();

}  // namespace morvane::engine
