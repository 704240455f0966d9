#pragma once
// Takes up room in the world without being seen: what a tap hits, or a region that something is inside of.
#include "engine/geometry/ray.h"
#include "engine/scene/component.h"
#include "engine/scene/world.h"

namespace morvane::engine {

class Solid : public Component {
 public:
  glm::vec3 size{1};  // it stands on the place of its object

  Volume GetVolume() const;
  void Serialize(Archive& ar) override;
};

// The nearest one of a class that the ray hits, or null.
template <class T = Solid>
T* Pick(const World& world, const Ray& ray) {
  T* nearest = nullptr;
  float reached = 0;
  world.Each<T>([&](T& solid) {
    const std::optional<float> distance = Hit(ray, solid.GetVolume());
    if (!distance || (nearest && *distance >= reached)) return;
    nearest = &solid;
    reached = *distance;
  });
  return nearest;
}

}  // namespace morvane::engine
