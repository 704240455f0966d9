#include "views/modes/classes.h"

namespace morvane::views {

ComponentClasses ModeViewComponents() { return {}; }

AssetClasses ModeViewAssets() { return {}; }

void AddModeLinks(ScreenLinks&) {}

}  // namespace morvane::views
