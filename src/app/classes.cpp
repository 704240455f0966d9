#include "app/classes.h"

#include "app/boot_context.h"
#include "engine/components.h"
#include "foundation/assets.h"
#include "gamestate/assets.h"
#include "ui/components.h"

namespace morvane::app {

static ComponentClasses AppComponents() {
  static const ComponentClass classes[] = {ComponentClassOf<BootContext>("BootContext")};
  return classes;
}

void AddAllClasses(AssetStore& content, Templates& templates, ScriptClasses&) {
  for (const AssetClasses table : {FoundationAssets(), EngineAssets(), UiAssets(), GamestateAssets()})
    content.AddClasses(table);
  for (const ComponentClasses table : {EngineComponents(), UiComponents(), AppComponents()})
    templates.AddClasses(table);
  content.KnowsAllClasses();
}

}  // namespace morvane::app
