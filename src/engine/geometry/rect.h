#pragma once
// An upright rectangle. On the screen y runs down.
#include <algorithm>
#include <glm/vec2.hpp>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  float Right() const { return x + width; }
  float Bottom() const { return y + height; }
  glm::vec2 Corner() const { return {x, y}; }
  glm::vec2 Size() const { return {width, height}; }
  glm::vec2 Center() const { return {x + width / 2, y + height / 2}; }
  bool Contains(glm::vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Bottom(); }
  bool IsEmpty() const { return width <= 0 || height <= 0; }

  Rect Shared(const Rect& other) const {
    const float left = std::max(x, other.x), top = std::max(y, other.y);
    return {left, top, std::max(0.f, std::min(Right(), other.Right()) - left),
            std::max(0.f, std::min(Bottom(), other.Bottom()) - top)};
  }
  bool operator==(const Rect&) const = default;
};

}  // namespace morvane::engine
