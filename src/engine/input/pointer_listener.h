#pragma once
// What a component of the interface hears of fingers. The topmost thing under the finger is asked first, then those
// that it stands in. All of it comes before the first Update of a frame.
#include <glm/vec2.hpp>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

struct Pointer {
  int finger = 0;
  glm::vec2 position{0};       // in pixels of the stage, to the right and down
  glm::vec2 movement{0};       // in this frame
  glm::vec2 start{0};          // where it was put down
  bool isSecondClick = false;  // it comes right after another click at this place
  bool isLateHalf = false;     // it comes a little later, and what lies here has opened since
};

// On release the order is: up, click or drag end, exit. A click needs the finger to come up where it went down, without
// having dragged anything meanwhile.
class PointerListener {
 public:
  virtual ~PointerListener() = default;
  virtual void OnPointerEnter(const Pointer&) {}  // the finger comes to it, or is put down on it
  virtual void OnPointerExit(const Pointer&) {}
  virtual void OnPointerDown(const Pointer&) {}
  virtual void OnPointerUp(const Pointer&) {}  // also when the finger is elsewhere by then
  virtual void OnClick(const Pointer&) {}
  virtual void OnPointedAt(bool /*is*/) {}  // by a mouse that presses nothing
};

class DragListener {
 public:
  virtual ~DragListener() = default;
  virtual void OnDragStart(const Pointer&) {}
  virtual void OnDrag(const Pointer&) {}
  virtual void OnDragEnd(const Pointer&) {}
  virtual void OnWheel(float /*steps*/) {}
};

}  // namespace morvane::engine
