#pragma once
// What can only be seen once a screen is laid out: things to tap that are too small for a finger, and words whose
// letters the font does not have.
#include "foundation/content/asset_store.h"

namespace morvane::engine {
class Engine;
}

namespace morvane::ui {

// Opens every template that is a screen, and reports to the problems of the content.
void CheckScreens(Engine& engine, AssetStore& content);

}  // namespace morvane::ui
