#pragma once
// Finds room for rectangles on a page. Those of about the same height stand side by side on a shelf, and one that
// leaves makes room for others.
#include <glm/vec2.hpp>
#include <optional>
#include <vector>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

class ShelfPacker {
 public:
  explicit ShelfPacker(glm::ivec2 page);

  std::optional<glm::ivec2> Add(glm::ivec2 size);  // its corner, or none when no room is left
  void Remove(glm::ivec2 corner);

 private:
  struct Span {
    int x, width;
    bool taken;
  };
  struct Shelf {
    int y, height;
    std::vector<Span> spans;  // the whole width, from left to right
    bool IsFree() const { return spans.size() == 1 && !spans[0].taken; }
  };

  int width_;
  std::vector<Shelf> shelves_;  // the whole page, from top to bottom
};

}  // namespace morvane::engine
