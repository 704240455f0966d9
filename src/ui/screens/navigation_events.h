#pragma once
// What screens ask of the bar at the lower edge, through the event bus. The bar of the scene answers, if there is one.
#include <cstdint>

#include "foundation/base/namespaces.h"

namespace morvane::ui {

struct HideNavigation {};
struct ShowNavigation {};
// Marks one of its buttons. Each bar numbers its own.
struct SetNavState {
  int32_t state = 0;
};

}  // namespace morvane::ui
