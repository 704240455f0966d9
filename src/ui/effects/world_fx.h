#pragma once
// Effects that play at a place in the world for a fixed time: bursts of crystals, flashes of an upgrade.
#include <vector>

#include "foundation/storage/settings.h"
#include "ui/effects/object_pool.h"

namespace morvane::ui {

class WorldFxInstance : public Poolable {
 public:
  bool IsActiveAtGraphicsLevel(GraphicsLevel level) const;

  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override { ReleaseAfter(cleanupTime_); }

  float cleanupTime_ = 1;
  std::vector<GraphicsLevel> disabledAtGraphicsLevel_;
};

// Plays it where `at` stands. Null at the levels of graphics that go without this effect.
WorldFxInstance* SpawnFx(TemplateRef<WorldFxInstance> which, const SceneObject& at);

}  // namespace morvane::ui
