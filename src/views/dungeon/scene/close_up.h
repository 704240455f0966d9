#pragma once
// The camera goes to something in the world while a screen is open, and back.
#include <optional>

#include "foundation/base/one.h"
#include "ui/camera/simple_camera.h"

namespace morvane::views {

inline constexpr float kCloseToArea = 27, kCloseToFountain = 36;
void LookAt(const SceneObject& what, float distance);
void TurnTo(const SceneObject& what);  // without going nearer
void LookBack();
bool IsCloseUp();

// Remembers where the camera was.
struct CloseUp final : Component, One<CloseUp> {
  std::optional<CameraIntendInfo> before;
};

}  // namespace morvane::views
