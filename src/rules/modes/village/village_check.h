#pragma once
// For the content check: what the village must know of the other sections of a main configuration.
#include "foundation/content/main_config.h"

namespace morvane::rules {

void CheckVillage(const MainConfig& config, Problems& problems);

}  // namespace morvane::rules
