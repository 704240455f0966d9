#pragma once
// A place or a size as designers write it: [x, height, z] in the world, [x, y] on the screen.
#include <array>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include "foundation/storage/archive.h"

namespace morvane::engine {

inline void ReadVector(Archive& ar, const char* name, glm::vec3& v) {
  std::array<float, 3> numbers{v.x, v.y, v.z};
  ar(name, numbers);
  v = {numbers[0], numbers[1], numbers[2]};
}
inline void ReadVector(Archive& ar, const char* name, glm::vec2& v) {
  std::array<float, 2> numbers{v.x, v.y};
  ar(name, numbers);
  v = {numbers[0], numbers[1]};
}

}  // namespace morvane::engine
