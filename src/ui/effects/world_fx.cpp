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

// There may be several scenes, and an effect is hidden with its own.
static SceneObject& SceneOf(const SceneObject& at) {
  const World& world = at.GetWorld();
  const auto scene = std::ranges::find_if(world.Root().Children(), [&](const auto& top) { return at.IsInside(*top); });
  return scene == world.Root().Children().end() ? world.ActiveScene() : **scene;
}

WorldFxInstance* SpawnFx(TemplateRef<WorldFxInstance> which, const SceneObject& at) {
  WorldFxInstance& effect = PooledObjectManager::Instance()->GetTypedObject(which, SceneOf(at));
  effect.Object().SetWorldPlace(at.WorldPlace());
  effect.Object().place.scale = glm::vec3(1);
  const PerformanceManager* performance = PerformanceManager::Instance();
  if (!performance || effect.IsActiveAtGraphicsLevel(performance->CurrentGraphicsLevel())) return &effect;
  effect.Release();
  return nullptr;
}

}  // namespace morvane::ui
