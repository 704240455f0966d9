#pragma once
// A place or a size in the world, as designers write it: [x, height, z].
#include <array>
#include <glm/vec3.hpp>

#include "foundation/archive.h"

namespace morvane::ui {

inline void ReadVector(Archive& ar, const char* name, glm::vec3& v) {
  std::array<float, 3> numbers{v.x, v.y, v.z};
  ar(name, numbers);
  v = {numbers[0], numbers[1], numbers[2]};
}

}  // namespace morvane::ui
