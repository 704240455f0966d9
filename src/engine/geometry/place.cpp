#include "engine/geometry/place.h"

#include <cmath>
#include <glm/geometric.hpp>

namespace morvane::engine {

// What has no size at all holds everything in its middle.
static glm::vec3 Divide(glm::vec3 a, glm::vec3 b) {
  return {b.x == 0 ? 0 : a.x / b.x, b.y == 0 ? 0 : a.y / b.y, b.z == 0 ? 0 : a.z / b.z};
}

glm::vec3 Place::ToInside(glm::vec3 point) const { return Divide(glm::inverse(rotation) * (point - position), scale); }

Place Place::ToInside(const Place& outer) const {
  return {ToInside(outer.position), glm::inverse(rotation) * outer.rotation, Divide(outer.scale, scale)};
}

glm::quat Turned(float pitch, float yaw) {
  return glm::angleAxis(glm::radians(yaw), glm::vec3(0, 1, 0)) *
         glm::angleAxis(glm::radians(pitch), glm::vec3(1, 0, 0));
}

glm::quat LookRotation(glm::vec3 forward) {
  const float across = std::hypot(forward.x, forward.z);
  return Turned(glm::degrees(std::atan2(-forward.y, across)), glm::degrees(std::atan2(forward.x, forward.z)));
}

}  // namespace morvane::engine
