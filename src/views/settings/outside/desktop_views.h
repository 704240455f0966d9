#pragma once
// What the game has to show itself on a desktop: the interlude, and an address that no browser would take.
#include "foundation/base/signal.h"

namespace morvane::services {
class Desktop;
}

namespace morvane::views {

class DesktopViews {
 public:
  explicit DesktopViews(Desktop& desktop);

 private:
  Connection interlude_, failedLink_;
};

}  // namespace morvane::views
