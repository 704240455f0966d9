#pragma once
// For a moment after it has started, nothing counts: a finger that was on its way to something else must not
// decide.
#include "engine/scene/component.h"
#include "engine/scene/world.h"

namespace morvane::ui {

class TapGuard {
 public:
  void Start(const Component& screen, double seconds = 0.5) { endsAt_ = screen.GetWorld().time.realNow + seconds; }
  bool Holds(const Component& screen) const { return screen.GetWorld().time.realNow < endsAt_; }

 private:
  double endsAt_ = 0;
};

}  // namespace morvane::ui
