#pragma once
// The classes of this folder that content may name.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::ui {

ComponentClasses UiComponents();
AssetClasses UiAssets();

}  // namespace morvane::ui
