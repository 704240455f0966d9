#pragma once
// The engine's own classes that templates may name.
#include "engine/component_class.h"

namespace morvane::engine {

ComponentClasses EngineComponents();

}  // namespace morvane::engine
