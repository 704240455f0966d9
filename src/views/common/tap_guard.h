#pragma once
// For half a second after it has started, nothing counts: a finger that was on its way to something else must not
// decide.
#include "engine/scene/component.h"
#include "engine/scene/world.h"

namespace morvane::views {

class TapGuard {
 public:
  void Start(const Component& screen) { endsAt_ = screen.GetWorld().time.realNow + 0.5; }
  bool Holds(const Component& screen) const { return screen.GetWorld().time.realNow < endsAt_; }

 private:
  double endsAt_ = 0;
};

}  // namespace morvane::views
