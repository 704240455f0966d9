#pragma once
// What fingers do to the world: tap it, drag it, pinch it. Fingers over the interface do not count. The mouse wheel
// pinches.
#include <glm/vec2.hpp>
#include <optional>

#include "engine/input/input.h"

namespace morvane::ui {

class TouchCameraInputHelper {
 public:
  void Update();  // once in each frame, before these questions

  // All in pixels of the screen, to the right and down.
  std::optional<glm::vec2> CheckClicked() const;
  struct Panning {
    glm::vec2 position;
    glm::vec2 delta;  // opposite to the way of the finger
  };
  std::optional<Panning> CheckPanning() const;  // also while the finger rests
  struct Pinch {
    glm::vec2 middle;  // between the fingers
    float factor;      // above 1 when they come together
  };
  std::optional<Pinch> CheckZoom() const;

  bool IsDragging() const { return isDragging_; }  // the finger has left the place where it came down

 private:
  bool isDragging_ = false;
  bool wasPinching_ = false;  // until all fingers are lifted, none of them taps
  glm::vec2 start_{0};
};

}  // namespace morvane::ui
