#pragma once
// The engine's own classes that designers may name.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::engine {

ComponentClasses EngineComponents();
AssetClasses EngineAssets();

}  // namespace morvane::engine
