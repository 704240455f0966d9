#pragma once
// Where something stands, how it is turned and how large it is. Left-handed: y up, z forward.
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

struct Place {
  glm::vec3 position{0};
  glm::quat rotation{1, 0, 0, 0};
  glm::vec3 scale{1};

  // Converts a point or a place as seen from here to the same as seen from outside, and back.
  glm::vec3 ToOutside(glm::vec3 point) const { return position + rotation * (scale * point); }
  glm::vec3 ToInside(glm::vec3 point) const;
  Place ToOutside(const Place& inner) const {
    return {ToOutside(inner.position), rotation * inner.rotation, scale * inner.scale};
  }
  Place ToInside(const Place& outer) const;

  glm::vec3 Forward() const { return rotation * glm::vec3(0, 0, 1); }
  bool operator==(const Place&) const = default;
};

// Looks along `forward` with the head up.
glm::quat LookRotation(glm::vec3 forward);
// Pitch x lowers the view, yaw y turns it to the right; both in degrees.
glm::quat Turned(float pitch, float yaw);

}  // namespace morvane::engine
