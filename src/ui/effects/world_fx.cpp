#include "ui/effects/world_fx.h"

#include <algorithm>

#include "engine/scene/world.h"
#include "ui/performance/performance_manager.h"

namespace morvane::ui {

bool WorldFxInstance::IsActiveAtGraphicsLevel(GraphicsLevel level) const {
  return std::find(disabledAtGraphicsLevel_.begin(), disabledAtGraphicsLevel_.end(), level) ==
         disabledAtGraphicsLevel_.end();
}

void WorldFxInstance::Serialize(Archive& ar) {
  ar("cleanupTime", cleanupTime_);
  ar("disabledAtGraphicsLevel", disabledAtGraphicsLevel_);
}

WorldFxInstance* SpawnFx(TemplateRef<WorldFxInstance> which, const SceneObject& at) {
  WorldFxInstance& effect = PooledObjectManager::Instance()->GetTypedObject(which, at.GetWorld().ActiveScene());
  effect.Object().SetWorldPlace(at.WorldPlace());
  effect.Object().place.scale = glm::vec3(1);
  const PerformanceManager* performance = PerformanceManager::Instance();
  if (!performance || effect.IsActiveAtGraphicsLevel(performance->CurrentGraphicsLevel())) return &effect;
  effect.Release();
  return nullptr;
}

}  // namespace morvane::ui
