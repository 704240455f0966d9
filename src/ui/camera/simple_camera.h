#pragma once
// The camera of a scene. It circles a pivot, which lies on or near the ground, always looks at it, and glides to where
// it is sent. What moves the pivot is a state (see camera_states.h). Taps on the world and pinches work in every state.
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <map>
#include <memory>
#include <string>

#include "engine/stage/camera.h"
#include "foundation/base/one.h"
#include "foundation/base/signal.h"
#include "foundation/content/part.h"
#include "foundation/flow/state_machine.h"
#include "foundation/storage/archive.h"
#include "ui/camera/camera_bounds.h"
#include "ui/camera/touch_camera_input.h"

namespace morvane::ui {

class ClickableInfo;

// How a view looks: authored for each dungeon, battle and map. Angles in degrees.
struct SimpleCameraConfig final : Asset {
  float targetFov = 30;
  float xRot = 0, yRot = 0;  // how far it looks down, and around
  float minXRot = 0, maxXRot = 0, minYRot = 0, maxYRot = 0;
  float minRadius = 0, maxRadius = 0;  // how near and far the player may pinch it
  float radius = 0;
  float fogStart = 0, fogEnd = 0;  // at the largest radius
  void Serialize(Archive& ar) override;
};

// Where the camera is to be, and how fast it is on its way. Saved by name when a view is left for another.
struct CameraIntendInfo {
  float radius = 0;
  glm::vec3 targetPosition{0};  // of the pivot
  glm::vec3 positionDamp{0};
  glm::vec3 cameraVelocity{0};
  glm::vec3 cameraVelocityDamp{0};
};

class SimpleCamera final : public Component, public One<SimpleCamera> {
 public:
  using State = FiniteState<SimpleCamera>;

  // Replaces its state. Without one it stands still.
  void SetState(std::shared_ptr<State> state) { states_.SwitchState(std::move(state)); }

  void ApplyConfig(const SimpleCameraConfig& config);
  void InstantApplyIntend();

  void SetTargetPosition(glm::vec3 point) { intendInfo.targetPosition = point; }
  void StandAt(glm::vec3 point);  // at once, as near to it as the player may drag the camera
  void ApplyRadius(const SimpleCameraConfig& config) { radius = config.radius; }  // jumps there, and eases back
  void SetRadius(float zoomFactor);
  void SetRadiusValue(float value) { radius = intendInfo.radius = value; }
  void SetLensShift(glm::vec2 shift) { targetLensShift_ = shift + defaultLensShift_; }
  void Thud(float strength) { camera_->lensShift.y = targetLensShift_.y + strength; }  // and calms down again

  glm::vec2 GetRotation() const { return {xRot_, yRot_}; }
  void AddXRot(float degrees) { AddRotation(xRot_, degrees, minXRot_, maxXRot_); }
  void AddYRot(float degrees) { AddRotation(yRot_, degrees, minYRot_, maxYRot_); }
  void LockRotation() { clampRotation_ = true; }  // to the limits of its config
  void UnlockRotation();

  // In the next frame it does not answer to fingers: something else is dragged.
  void SkipFrame() { skipFrame_ = true; }

  void SaveIntention(const std::string& name);
  void LoadIntention(const std::string& name);
  void LoadRadius(const std::string& name);
  void ClearIntention(const std::string& name) { cameraStateStore_.erase(name); }

  // What a tap there hits in the world; null when there is nothing.
  ClickableInfo* FindAt(glm::vec2 screenPosition) const;

  glm::vec3 PivotPosition() const;
  void SetPivotPosition(glm::vec3 position);
  Camera& GetCamera() const { return *camera_; }

  Signal<> OnCameraMoved;  // once a frame

  CameraIntendInfo intendInfo;
  CameraTargetCollider cameraCollider;
  float radius = 0;
  float lerpSpeed = 10;
  float targetPositionSmoothTime = 0.075f;
  float scrollSensitivity = 1;

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void MoveCamera() override;
  void EaseTowardsTargets(float seconds);
  void PlaceCamera();
  void AnswerFingers();
  static void AddRotation(float& rotation, float degrees, float least, float most);
  glm::vec3 SeenFrom(glm::vec3 pivot) const;
  float Farness() const;  // 0 is as near as the player may pinch it, 1 as far

  Part<Camera> camera_;
  AssetRef<SimpleCameraConfig> autoConfig_;
  bool autoInit_ = false;

  glm::vec3 cameraPosition_{0};  // it does not move along with the pivot
  glm::vec2 targetLensShift_{0}, defaultLensShift_{0};
  float targetFov_ = 30;
  float xRot_ = 0, yRot_ = 0;
  bool clampRotation_ = false;
  float minXRot_ = 0, maxXRot_ = 0, minYRot_ = 0, maxYRot_ = 0;
  float minRadius_ = 0, maxRadius_ = 0;
  float fogStart_ = 0, fogEnd_ = 0;

  TouchCameraInputHelper input_;
  FiniteStateMachine<SimpleCamera> states_{*this};
  std::map<std::string, CameraIntendInfo> cameraStateStore_;
  bool skipFrame_ = false;
};

}  // namespace morvane::ui
