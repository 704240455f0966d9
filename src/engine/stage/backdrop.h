#pragma once
// Sky, ground and floors are half of all that a frame paints, and in an idle game they mostly stand still. While they
// do, they are painted once and copied: without a graphics card that saves a third of the work.
#include <functional>
#include <memory>
#include <vector>

#include "engine/graphics/painter.h"

namespace morvane::engine {

class Backdrop {
 public:
  // `drawAll` adds them to the painter's empty list. When that is the same as in the frames before, their picture takes
  // its place.
  void Draw(Painter& painter, const std::function<void()>& drawAll);

 private:
  void Paint(Painter& painter, const std::function<void()>& drawAll);

  std::vector<Vertex> last_;
  int stillFrames_ = 0;
  std::unique_ptr<Texture> picture_;
};

}  // namespace morvane::engine
