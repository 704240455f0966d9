#pragma once
// Moves, scales and turns what is drawn flat: where a point lands, and one such step after another.
#include <cmath>
#include <glm/vec2.hpp>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

struct Affine {
  glm::vec2 x{1, 0}, y{0, 1};  // where one step to the right and one step down lead
  glm::vec2 origin{0};

  glm::vec2 operator*(glm::vec2 p) const { return origin + x * p.x + y * p.y; }
  // First the inner one, then this.
  Affine operator*(const Affine& inner) const {
    return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, *this * inner.origin};
  }
  Affine Inverse() const {
    const float size = x.x * y.y - x.y * y.x;
    if (size == 0) return {{0, 0}, {0, 0}, {0, 0}};
    const Affine turnedBack{glm::vec2(y.y, -x.y) / size, glm::vec2(-y.x, x.x) / size, {0, 0}};
    return {turnedBack.x, turnedBack.y, -(turnedBack * origin)};
  }
  bool IsUpright() const { return x.y == 0 && y.x == 0; }
  bool operator==(const Affine&) const = default;

  static Affine Move(glm::vec2 by) { return {{1, 0}, {0, 1}, by}; }
  static Affine Scale(glm::vec2 by) { return {{by.x, 0}, {0, by.y}, {0, 0}}; }
  // Clockwise, as y runs down.
  static Affine Turn(float degrees) {
    const float angle = degrees * 0.017453293f, c = std::cos(angle), s = std::sin(angle);
    return {{c, s}, {-s, c}, {0, 0}};
  }
  Affine About(glm::vec2 point) const { return Move(point) * *this * Move(-point); }
};

}  // namespace morvane::engine
