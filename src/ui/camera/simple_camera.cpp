#include "ui/camera/simple_camera.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/geometry/vector_field.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/world.h"
#include "ui/camera/camera_states.h"
#include "ui/camera/clickable_info.h"

namespace morvane::ui {

void SimpleCamera::Awake() {
  targetLensShift_ = camera_->lensShift;
  intendInfo.radius = radius;
  if (!autoInit_) return;
  SetState(std::make_shared<CameraDungeonState>());
  if (!autoConfig_) return;
  ApplyConfig(*autoConfig_);
  InstantApplyIntend();
}

// ---- each frame

template <class T>
static void Ease(T& value, T target, float rate) {
  value += (target - value) * std::clamp(rate, 0.f, 1.f);
}

void SimpleCamera::MoveCamera() {
  EaseTowardsTargets(FrameTime());
  PlaceCamera();
  cameraCollider.Follow(PivotPosition(), Farness());
  if (!std::exchange(skipFrame_, false)) {
    AnswerFingers();
    states_.OnUpdate();
    PlaceCamera();  // the pivot takes its parts along, and the camera follows in its own time
  }
  OnCameraMoved();
}

void SimpleCamera::EaseTowardsTargets(float seconds) {
  const float rate = seconds * lerpSpeed;
  if (clampRotation_) {
    Ease(xRot_, std::clamp(xRot_, minXRot_, maxXRot_), rate);
    Ease(yRot_, std::clamp(yRot_, minYRot_, maxYRot_), rate);
  }
  Ease(radius, intendInfo.radius, seconds * 10);
  Ease(cameraPosition_, SeenFrom(PivotPosition()), rate);
  Ease(camera_->fieldOfView, targetFov_, rate);
  Ease(camera_->lensShift, targetLensShift_, rate / 2);
}

void SimpleCamera::PlaceCamera() {
  const glm::vec3 way = PivotPosition() - cameraPosition_;
  Place place{cameraPosition_};
  if (glm::length(way) > 0) place.rotation = LookRotation(way);
  camera_->Object().SetWorldPlace(place);
  const float nearer = glm::length(way) - maxRadius_;
  camera_->fogStart = fogStart_ + nearer;
  camera_->fogEnd = fogEnd_ + nearer;
}

float SimpleCamera::Farness() const {
  return maxRadius_ > minRadius_ ? std::clamp((radius - minRadius_) / (maxRadius_ - minRadius_), 0.f, 1.f) : 0;
}

glm::vec3 SimpleCamera::SeenFrom(glm::vec3 pivot) const {
  return pivot + Turned(xRot_, yRot_) * glm::vec3(0, 0, -radius);
}

void SimpleCamera::AnswerFingers() {
  input_.Update();
  if (const auto position = input_.CheckClicked()) {
    if (ClickableInfo* clicked = FindAt(*position)) clicked->OnClick();
  }
  if (const auto pinch = input_.CheckZoom()) SetRadius(pinch->factor);
}

ClickableInfo* SimpleCamera::FindAt(glm::vec2 position) const {
  return Pick<ClickableInfo>(GetWorld(), camera_->GetView().RayThrough(position));
}

// ---- where it is sent

void SimpleCamera::ApplyConfig(const SimpleCameraConfig& config) {
  targetFov_ = config.targetFov;
  xRot_ = config.xRot;
  yRot_ = config.yRot;
  minXRot_ = config.minXRot;
  maxXRot_ = config.maxXRot;
  minYRot_ = config.minYRot;
  maxYRot_ = config.maxYRot;
  minRadius_ = config.minRadius;
  maxRadius_ = config.maxRadius;
  SetRadiusValue(config.radius);
  fogStart_ = config.fogStart;
  fogEnd_ = config.fogEnd;
}

void SimpleCamera::InstantApplyIntend() {
  radius = intendInfo.radius;
  cameraPosition_ = SeenFrom(intendInfo.targetPosition);
  camera_->fieldOfView = targetFov_;
  camera_->lensShift = targetLensShift_;
  PlaceCamera();
}

void SimpleCamera::StandAt(glm::vec3 point) {
  radius = intendInfo.radius;
  intendInfo.targetPosition = Bounds::Clamp(point, Farness());
  SetPivotPosition(intendInfo.targetPosition);
}

void SimpleCamera::SetRadius(float zoomFactor) {
  SetRadiusValue(std::max(minRadius_, std::min(radius * zoomFactor, maxRadius_)));
}

void SimpleCamera::AddRotation(float& rotation, float degrees, float least, float most) {
  rotation += degrees;
  if (rotation > 360) {
    rotation -= 360;
  } else if (rotation < 0 && most >= 360) {  // narrower limits are reached without a jump, however quick the drag
    rotation += 360;
  }
  const float lowest = least - std::abs(least) * 0.1f;  // a drag may go a little too far
  rotation = std::max(lowest, std::min(rotation, most * 1.1f));
}

void SimpleCamera::UnlockRotation() {
  clampRotation_ = false;
  minXRot_ = minYRot_ = 0;
  maxXRot_ = maxYRot_ = 360;
}

glm::vec3 SimpleCamera::PivotPosition() const { return Object().WorldPlace().position; }

void SimpleCamera::SetPivotPosition(glm::vec3 position) {
  Place place = Object().WorldPlace();
  place.position = position;
  Object().SetWorldPlace(place);
}

// ---- intentions

void SimpleCamera::SaveIntention(const std::string& name) {
  const glm::vec3 pivot = PivotPosition();
  CameraIntendInfo& saved = cameraStateStore_[name] = intendInfo;
  saved.targetPosition = cameraCollider.IsInCollider() ? pivot : cameraCollider.GetLastClosestPoint(pivot);
}

void SimpleCamera::LoadIntention(const std::string& name) {
  const auto saved = cameraStateStore_.find(name);
  if (saved == cameraStateStore_.end()) return;
  intendInfo = saved->second;
  SetPivotPosition(intendInfo.targetPosition);
}

void SimpleCamera::LoadRadius(const std::string& name) {
  const auto saved = cameraStateStore_.find(name);
  if (saved != cameraStateStore_.end()) intendInfo.radius = saved->second.radius;
}

// ---- content

void SimpleCamera::Serialize(Archive& ar) {
  ar("camera", camera_);
  ar("autoInit", autoInit_);
  ar.Optional("autoConfig", autoConfig_);
  ReadVector(ar, "defaultLensShift", defaultLensShift_);
  ar("radius", radius);
  ar("lerpSpeed", lerpSpeed);
  ar("targetPositionSmoothTime", targetPositionSmoothTime);
  ar("scrollSensitivity", scrollSensitivity);
}

void SimpleCameraConfig::Serialize(Archive& ar) {
  ar("targetFov", targetFov);
  ar("xRot", xRot);
  ar("yRot", yRot);
  ar("minXRot", minXRot);
  ar("maxXRot", maxXRot);
  ar("minYRot", minYRot);
  ar("maxYRot", maxYRot);
  ar("minRadius", minRadius);
  ar("maxRadius", maxRadius);
  ar("radius", radius);
  ar("fogStart", fogStart);
  ar("fogEnd", fogEnd);
}

}  // namespace morvane::ui
