#pragma once
// What this folder brings into the game: everything that lives as long as the process, the classes that content may
// name, and what all topics show alike.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"
#include "foundation/text/text.h"
#include "views/common/hud/highlights.h"
#include "views/common/screen_links.h"

namespace morvane::ui {
class IScreen;
}

namespace morvane::views {

class SimpleRewardScreen;

// `Game` holds one object, and so does each test of views.
struct CommonViews {
  ScreenLinks links;
  HighlightManager highlights;
  SignalQueueManager signals;
};

ComponentClasses CommonViewComponents();
AssetClasses CommonViewAssets();
Kinds CommonViewConditions();

// A section of the main configuration.
struct CommonViewsConfig final : Asset {
  TemplateRef<SimpleRewardScreen> simpleRewardScreen;
  LocalizableTextProperty notInStock, notInStockText;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::views
