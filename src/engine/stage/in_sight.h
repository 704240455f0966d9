#pragma once
// In a long scene most things lie outside of the picture. They must not be painted: those near the camera would be
// huge.
#include "engine/stage/camera.h"

namespace morvane::engine {

// Whether something that reaches so many units of the world around a point may be seen.
inline bool IsInSight(const View& view, const View::Point& point, float reach) {
  const glm::vec2 outside = glm::max(-point.at, point.at - view.size);
  return std::max(outside.x, outside.y) <= reach * point.scale;
}

}  // namespace morvane::engine
