#pragma once
// A camera and what it sees. Places on the picture are pixels, to the right and down, like those of fingers.
#include <glm/vec2.hpp>
#include <memory>

#include "engine/geometry/place.h"
#include "engine/geometry/ray.h"
#include "engine/scene/component.h"
#include "foundation/base/color.h"

namespace morvane::engine {

class Texture;

// Where the world lands on a picture of a given size.
struct View {
  Place place;                 // of the camera
  float fieldOfView = 30;      // degrees, from the picture's lower to its upper edge
  float orthographicSize = 0;  // above 0: nothing gets smaller with distance; half the height that is seen
  glm::vec2 lensShift{0};      // moves the sight to the right and up, in widths of the picture; things move against it
  glm::vec2 size{540, 960};    // of the picture, in points

  struct Point {
    glm::vec2 at{0};
    float depth = 0;  // in front of the camera; what is behind it, below 0, has no place on the picture
    float scale = 0;  // pixels for a unit of the world at that depth
  };
  Point See(glm::vec3 world) const;
  // From (0, 0) at the lower left to (1, 1) at the upper right, and the depth.
  glm::vec3 ToViewport(glm::vec3 world) const;
  Ray RayThrough(glm::vec2 at) const;

  glm::vec3 Right() const { return place.rotation * glm::vec3(1, 0, 0); }
  glm::vec3 Up() const { return place.rotation * glm::vec3(0, 1, 0); }

 private:
  glm::vec2 Center() const;
  float Focus() const;  // pixels for a unit at depth 1
};

class Camera : public Component {
 public:
  ~Camera() override;

  float fieldOfView = 30;
  float orthographicSize = 0;
  glm::vec2 lensShift{0};
  int layer = 0;  // it sees the scenery of this layer

  // Scenery takes on the colour of the fog, more and more from start to end.
  Color fogColor{0x5a, 0x78, 0xb8};
  float fogStart = 0, fogEnd = 0;
  float haze = 0;      // how far the fog covers the upper edge of the picture; with it comes a sky
  float vignette = 0;  // how far its other edges darken

  // Draws on a texture instead of the screen, for pictures in the interface.
  std::shared_ptr<Texture> target;

  View GetView() const;
  // How far fog covers what is so far away, from 0 to 1.
  float FogAt(float depth) const;

  void Serialize(Archive& ar) override;
};

}  // namespace morvane::engine
