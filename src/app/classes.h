#pragma once
// Every class that content may name: the tables of all libraries.
#include "engine/templates/templates.h"
#include "foundation/content/asset_store.h"
#include "foundation/flow/script_classes.h"

namespace morvane::app {

void AddAllClasses(AssetStore& content, Templates& templates, ScriptClasses& scripts);

}  // namespace morvane::app
