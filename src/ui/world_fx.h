#pragma once
// Effects that play at a place in the world for a fixed time: bursts of crystals, flashes of an upgrade.
#include <vector>

#include "foundation/settings.h"
#include "ui/object_pool.h"

namespace morvane::ui {

class WorldFxInstance : public Poolable {
 public:
  bool IsActiveAtGraphicsLevel(GraphicsLevel level) const;
  float CleanupTime() const { return cleanupTime_; }

  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override { lifetime_ = 0; }
  void Update() override;

  float cleanupTime_ = 1;
  std::vector<GraphicsLevel> disabledAtGraphicsLevel_;
  float lifetime_ = 0;
};

// Where this object stands. At levels of graphics that go without it, nothing is seen.
WorldFxInstance& SpawnFx(TemplateRef<WorldFxInstance> which, const SceneObject& at);

}  // namespace morvane::ui
