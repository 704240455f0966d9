#pragma once
// What a tap hits in the world, and what lies inside what. Volumes turn and grow with the place that they stand at.
#include <glm/vec3.hpp>
#include <optional>

#include "engine/geometry/place.h"

namespace morvane::engine {

struct Ray {
  glm::vec3 origin{0};
  glm::vec3 direction{0, 0, 1};  // of length 1
  glm::vec3 At(float distance) const { return origin + direction * distance; }
};

struct Volume {
  Place place;  // of its middle
  glm::vec3 size{1};

  bool Contains(glm::vec3 point) const;
  glm::vec3 ClosestPoint(glm::vec3 to) const;
};

// How far along the ray. None when it misses or lies behind the origin.
std::optional<float> Hit(const Ray& ray, const Volume& volume);
std::optional<float> HitGround(const Ray& ray, float height = 0);

}  // namespace morvane::engine
