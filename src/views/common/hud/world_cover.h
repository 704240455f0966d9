#pragma once
// Part of a screen that covers the world, which is then not drawn. While the bar at the lower edge is away, the
// scene's `backstage` is seen there, in place of the world and its labels.
#include "engine/scene/ref.h"
#include "engine/stage/camera.h"
#include "engine/widgets/widget.h"

namespace morvane::views {

class WorldCover final : public Component {
 private:
  void OnEnable() override { Run(Cover()); }
  void OnDisable() override { Uncover(); }
  Routine Cover();
  void Uncover();
  void ShowWorld(bool isShown);

  static inline int covers_ = 0;
  Ref<Camera> camera_;  // gone when the scene ends
  Ref<Widget> labels_;
  Ref<SceneObject> backstage_;
  bool isCovering_ = false;
};

}  // namespace morvane::views
