#include "views/modes/labyrinth/handover.h"

#include "foundation/base/context_store.h"
#include "ui/lifecycle.h"
#include "ui/screens/loading_screen.h"

namespace morvane::views {

void EnterLabyrinth(const std::string& labyrinthId) {
  ContextConfigStore::Instance()->StoreConfig(LabyrinthContextConfig{labyrinthId});
  LoadingScreenContext::TriggerLoading([] { Lifecycle::Instance()->SwitchState(SceneMapping::Labyrinth); });
}

}  // namespace morvane::views
