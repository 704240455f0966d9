#pragma once
// Part of a screen that covers the world: nobody has to draw it meanwhile.
#include "engine/scene/ref.h"
#include "engine/stage/camera.h"

namespace morvane::views {

class WorldCover final : public Component {
 private:
  void OnEnable() override { Run(Cover()); }
  void OnDisable() override { Uncover(); }
  Routine Cover();
  void Uncover();

  static inline int covers_ = 0;
  Ref<Camera> camera_;  // gone when the scene ends
  bool isCovering_ = false;
};

}  // namespace morvane::views
