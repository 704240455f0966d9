#include "views/dungeon/scene/close_up.h"

#include "engine/scene/scene_object.h"
#include "ui/camera/camera_states.h"

namespace morvane::views {

static constexpr glm::vec2 kAboveTheSheet{0, -0.3f};

void TurnTo(const SceneObject& what) {
  SimpleCamera& camera = *SimpleCamera::Instance();
  std::optional<CameraIntendInfo>& before = CloseUp::Instance()->before;
  if (!before) before = camera.intendInfo;
  camera.SetTargetPosition(what.WorldPlace().position);
}

void LookAt(const SceneObject& what, float distance) {
  TurnTo(what);
  SimpleCamera& camera = *SimpleCamera::Instance();
  camera.SetState(std::make_shared<CameraMoveToTargetState>());  // also beyond where the player may drag it
  camera.SetRadiusValue(distance);
  camera.SetLensShift(kAboveTheSheet);
}

void LookBack() {
  const auto before = std::exchange(CloseUp::Instance()->before, std::nullopt);
  if (!before) return;
  SimpleCamera& camera = *SimpleCamera::Instance();
  camera.SetState(std::make_shared<CameraDungeonState>());
  camera.SetRadiusValue(before->radius);
  camera.SetTargetPosition(before->targetPosition);
  camera.SetLensShift({0, 0});
}

bool IsCloseUp() { return CloseUp::Instance() && CloseUp::Instance()->before; }

}  // namespace morvane::views
