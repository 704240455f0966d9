#include "ui/camera/camera_states.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/scene/world.h"
#include "foundation/base/log.h"
#include "ui/guidance/tutorials.h"

namespace morvane::ui {

glm::vec3 DampedGlide(glm::vec3 current, glm::vec3 target, glm::vec3& speed, float smoothTime, float seconds) {
  const float omega = 2 / std::max(0.0001f, smoothTime);
  const float x = omega * seconds;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  const glm::vec3 change = current - target;
  const glm::vec3 step = (speed + omega * change) * seconds;
  speed = (speed - omega * step) * decay;
  const glm::vec3 result = target + (change + step) * decay;
  if (glm::dot(target - current, result - target) <= 0) return result;
  speed = glm::vec3(0);  // it would have gone past
  return target;
}

static std::optional<glm::vec3> GroundUnder(const View& view, glm::vec2 position) {
  const Ray ray = view.RayThrough(position);
  const std::optional<float> distance = HitGround(ray);
  if (!distance) return std::nullopt;
  return ray.At(*distance);
}

void GlidePivot(SimpleCamera& camera) {
  const float seconds = camera.GetWorld().time.frame;
  if (seconds <= 0) return;
  CameraIntendInfo& intend = camera.intendInfo;
  camera.SetPivotPosition(DampedGlide(camera.PivotPosition(), intend.targetPosition, intend.positionDamp,
                                      camera.targetPositionSmoothTime, seconds));
}

void CameraDungeonState::BeginState() {
  LogPlain(LogSeverity::Info, "CameraDungeonState.BeginState");
  radius_ = context->radius;
}

void CameraDungeonState::OnUpdate() {
  input_.Update();
  if (!CanStartTutorial()) {
    FollowPinch();
    Pan(context->GetWorld().time.frame);
  }
  radius_ = context->radius;
  GlidePivot(*context);
}

void CameraDungeonState::FollowPinch() {
  const auto pinch = input_.CheckZoom();
  const auto pinched = pinch ? GroundUnder(context->GetCamera().GetView(), pinch->middle) : std::nullopt;
  if (!pinched || radius_ <= 0) return;
  glm::vec3& target = context->intendInfo.targetPosition;
  target += (*pinched - target) * (1 - context->radius / radius_);
}

void CameraDungeonState::Pan(float seconds) {
  CameraIntendInfo& intend = context->intendInfo;
  if (const auto panning = input_.CheckPanning()) {
    const View view = context->GetCamera().GetView();
    const glm::vec2 delta = panning->delta * context->scrollSensitivity;
    const auto now = GroundUnder(view, panning->position), before = GroundUnder(view, panning->position - delta);
    if (now && before) {
      intend.targetPosition += *now - *before;
      // When the finger lets go, it rolls on. A tap must not throw a camera that is on its way back from somewhere.
      intend.cameraVelocity = input_.IsDragging() ? intend.positionDamp : glm::vec3(0);
      intend.cameraVelocityDamp = glm::vec3(0);
    }
  } else {
    constexpr float kRollsOn = 0.1f;
    intend.cameraVelocity =
        DampedGlide(intend.cameraVelocity, glm::vec3(0), intend.cameraVelocityDamp, kRollsOn, seconds);
    intend.targetPosition += intend.cameraVelocity * seconds;
  }
  if (context->cameraCollider.IsInCollider()) return;
  const glm::vec3 inside = context->cameraCollider.GetLastClosestPoint(intend.targetPosition);
  intend.targetPosition += (inside - intend.targetPosition) * std::clamp(seconds * 10, 0.f, 1.f);
}

void CameraMoveToTargetState::BeginState() { LogPlain(LogSeverity::Info, "CameraBossPreviewState"); }

void CameraMoveToTargetState::OnUpdate() {
  context->intendInfo.targetPosition.y = 0;
  GlidePivot(*context);
}

}  // namespace morvane::ui
