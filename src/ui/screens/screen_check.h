#pragma once
// What can only be seen once a screen is put together: things to tap that are too small for a finger or out of sight,
// words that are too faint or do not fit their place, and words whose letters the font does not have.
#include "foundation/content/asset_store.h"

namespace morvane::engine {
class Engine;
}

namespace morvane::ui {

// Looks at every screen and every part of one, and reports to the problems of the content.
void CheckScreens(Engine& engine, AssetStore& content);

}  // namespace morvane::ui
