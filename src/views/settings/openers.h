#pragma once
// Where the settings are reached, and what they and the consent lead to.
#include <string>

#include "foundation/content/asset.h"
#include "services/platform/per_platform.h"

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

// Once, when the game starts.
void AddSettingsLinks(ScreenLinks& links);

}  // namespace morvane::views
