#pragma once
// The classes of this folder that content may name: what the player sees of the account on the server.
#include "engine/scene/component_class.h"

namespace morvane::views {

ComponentClasses AccountViewComponents();

}  // namespace morvane::views
