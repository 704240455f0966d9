#pragma once
// What the shop and the videos need of content that stands elsewhere: a description of every boost, and in their texts
// a place for each value that the code gives them.
#include "foundation/content/asset_store.h"

namespace morvane::engine {
class Engine;
}

namespace morvane::views {

void CheckShop(Engine& engine, AssetStore& content);  // reports to the problems of the content

}  // namespace morvane::views
