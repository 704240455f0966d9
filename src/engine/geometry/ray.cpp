#include "engine/geometry/ray.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <utility>

namespace morvane::engine {

static constexpr float kParallel = 1e-6f;

bool Volume::Contains(glm::vec3 point) const {
  const glm::vec3 distance = glm::abs(place.ToInside(point)) - size / 2.f;
  return distance.x <= 0 && distance.y <= 0 && distance.z <= 0;
}

glm::vec3 Volume::ClosestPoint(glm::vec3 to) const {
  return place.ToOutside(glm::clamp(place.ToInside(to), -size / 2.f, size / 2.f));
}

std::optional<float> Hit(const Ray& ray, const Volume& volume) {
  // The ray as seen from the volume. Its direction is not brought back to length 1, so distances stay the same.
  const glm::vec3 from = volume.place.ToInside(ray.origin);
  const glm::vec3 way = volume.place.ToInside(ray.origin + ray.direction) - from;
  float enter = 0, leave = INFINITY;
  for (int axis = 0; axis < 3; ++axis) {
    const float half = volume.size[axis] / 2;
    if (std::abs(way[axis]) < kParallel) {
      if (std::abs(from[axis]) > half) return std::nullopt;
      continue;
    }
    float a = (-half - from[axis]) / way[axis], b = (half - from[axis]) / way[axis];
    if (a > b) std::swap(a, b);
    enter = std::max(enter, a);
    leave = std::min(leave, b);
  }
  if (enter > leave) return std::nullopt;
  return enter;
}

std::optional<float> HitGround(const Ray& ray, float height) {
  if (std::abs(ray.direction.y) < kParallel) return std::nullopt;
  const float distance = (height - ray.origin.y) / ray.direction.y;
  if (distance < 0) return std::nullopt;
  return distance;
}

}  // namespace morvane::engine
