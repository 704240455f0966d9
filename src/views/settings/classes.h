#pragma once
// What this folder brings into the game: the classes that content may name, and where the settings lead to.
#include "engine/scene/component_class.h"
#include "foundation/base/signal.h"
#include "foundation/content/asset_store.h"
#include "services/platform/per_platform.h"

namespace morvane::services {
class Desktop;
}

namespace morvane::views {

class DSGVOManageScreen_v2;
class DSGVOScreen_v2;
class NoticeDialog;
class ScreenLinks;
class SettingsScreen;
class VideoInterlude;

// A section of the main configuration.
struct SettingsConfig final : Asset {
  TemplateRef<SettingsScreen> settingsScreen;
  TemplateRef<DSGVOScreen_v2> consentScreen;
  TemplateRef<DSGVOManageScreen_v2> consentChoicesScreen;
  TemplateRef<VideoInterlude> interlude;
  TemplateRef<NoticeDialog> linkBox;  // tells an address that could not be opened
  PerPlatform communityLink;
  std::string chatLink, helpLink;  // a page that is not there has no button
  std::string tosLink, privacyLink;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};
const SettingsConfig& TheSettingsConfig();

// What the game has to show itself on a desktop: the interlude, and an address that no browser would take.
class DesktopViews {
 public:
  explicit DesktopViews(Desktop& desktop);

 private:
  Connection interlude_, failedLink_;
};

ComponentClasses SettingsViewComponents();
AssetClasses SettingsViewAssets();

// Called once, when the game starts.
void AddSettingsLinks(ScreenLinks& links);

}  // namespace morvane::views
