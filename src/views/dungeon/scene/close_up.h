#pragma once
// The camera goes close to something in the dungeon, above a screen that covers the lower part; and back.
#include <optional>

#include "foundation/base/one.h"
#include "ui/camera/simple_camera.h"

namespace morvane::views {

inline constexpr float kCloseToArea = 27, kCloseToFountain = 36;
void LookAt(const SceneObject& what, float distance);
void LookBack();

// Remembers where the camera was.
struct CloseUp final : Component, One<CloseUp> {
  std::optional<CameraIntendInfo> before;
};

}  // namespace morvane::views
