#pragma once
// The classes of the settings, the consent and all that leads outside, which content may name.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::views {

ComponentClasses SettingsViewComponents();
AssetClasses SettingsViewAssets();

}  // namespace morvane::views
