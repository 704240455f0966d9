#pragma once
// In a long scene most things lie outside of the picture. They must not be painted: those near the camera would be
// huge.
#include "engine/stage/camera.h"

namespace morvane::engine {

// Whether something that reaches so many pixels around a place may be seen.
inline bool IsInSight(const View& view, glm::vec2 at, float reach) {
  const glm::vec2 outside = glm::max(-at, at - view.size);
  return std::max(outside.x, outside.y) <= reach;
}

// The same for what lies on the ground. Below the camera it would be spread over the whole picture.
inline bool LiesInSight(const View& view, glm::vec3 middle, glm::vec2 size) {
  const View::Point point = view.See(middle);
  return IsInSight(view, point.at, glm::length(size) * point.scale);
}

}  // namespace morvane::engine
