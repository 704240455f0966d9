#pragma once
// The classes of this folder that content may name.
#include "engine/component_class.h"
#include "foundation/asset_store.h"
#include "foundation/script_classes.h"

namespace morvane::tutorial {

ComponentClasses TutorialComponents();
AssetClasses TutorialAssets();
Kinds TutorialCommands();
Kinds TutorialConditions();

}  // namespace morvane::tutorial
