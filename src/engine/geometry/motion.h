#pragma once
// How animators move an object, on top of where it stands. Whoever draws the object and what is below it applies this.
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <string>
#include <vector>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

struct Motion {
  // One joint of a picture that moves by itself, such as "arm".
  struct Limb {
    std::string joint;
    float turn = 0;
    bool isHidden = false;  // with all that hangs on it
  };

  glm::vec2 offset{0};  // to the right and up in the world, in points to the right and down in the interface
  glm::vec2 scale{1};
  float turn = 0;  // degrees, clockwise
  float opacity = 1;
  glm::vec4 tint{1};
  std::vector<Limb> limbs;
};

}  // namespace morvane::engine
