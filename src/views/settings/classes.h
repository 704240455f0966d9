#pragma once
// The classes of this folder that content may name, and where the settings lead to.
#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::views {

class ScreenLinks;
class SettingsScreen;

// A section of the main configuration.
struct SettingsConfig final : Asset {
  TemplateRef<SettingsScreen> settingsScreen;
  std::string communityLink, chatLink, helpLink;  // a page that is not there has no button
  std::string tosLink, privacyLink;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

ComponentClasses SettingsViewComponents();
AssetClasses SettingsViewAssets();

// Called once, when the game starts.
void AddSettingsLinks(ScreenLinks& links);

}  // namespace morvane::views
