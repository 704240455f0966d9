#pragma once
// What moves the pivot of the camera.
#include "ui/camera/simple_camera.h"

namespace morvane::ui {

// Goes on to a target as if a soft spring pulled it, and remembers its speed.
glm::vec3 DampedGlide(glm::vec3 current, glm::vec3 target, glm::vec3& speed, float smoothTime, float seconds);

// For states: takes the pivot a step of the way to its target.
void GlidePivot(SimpleCamera& camera);

// One finger drags the ground along. It rolls on a little, and does not leave the bounds of the scene. What two fingers
// pinch stays between them.
class CameraDungeonState final : public SimpleCamera::State {
 public:
  void BeginState() override;
  void OnUpdate() override;

 private:
  void Pan(float seconds);
  void FollowPinch();
  TouchCameraInputHelper input_;
  float radius_ = 0;  // in the frame before
};

// Glides to the target and stays there.
class CameraMoveToTargetState final : public SimpleCamera::State {
 public:
  void BeginState() override;
  void OnUpdate() override;
};

}  // namespace morvane::ui
