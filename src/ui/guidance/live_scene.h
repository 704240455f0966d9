#pragma once
#include "foundation/base/one.h"

namespace morvane::ui {

// A scene in which things go on by themselves, such as a fight. It is asked before the player is taken to be stuck.
class LiveScene : public One<LiveScene> {
 public:
  virtual ~LiveScene() = default;
  // Even when no button can be pressed: to watch or to drag.
  virtual bool HasSomethingToDo() const = 0;
};

}  // namespace morvane::ui
