#pragma once
// The classes of this folder that content may name.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"
#include "foundation/flow/script_classes.h"

namespace morvane::tutorial {

ComponentClasses TutorialComponents();
AssetClasses TutorialAssets();
Kinds TutorialCommands();
Kinds TutorialConditions();

}  // namespace morvane::tutorial
