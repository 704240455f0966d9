#pragma once
// The classes of a labyrinth run that content may name. Its door and its shop stand in the village's table.
#include "engine/scene/component_class.h"

namespace morvane::views {

ComponentClasses LabyrinthViewComponents();

}  // namespace morvane::views
