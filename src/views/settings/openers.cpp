#include "views/settings/openers.h"

#include "foundation/content/problems.h"
#include "ui/lifecycle.h"
#include "ui/screens/screen_controller.h"
#include "views/common/notice_dialog.h"
#include "views/common/screen_links.h"
#include "views/settings/consent/consent_screens.h"
#include "views/settings/options/settings_screen.h"
#include "views/settings/outside/interlude.h"
#include "views/settings/outside/link_buttons.h"

namespace morvane::views {

void SettingsConfig::Serialize(Archive& ar) {
  ar("settingsScreen", settingsScreen);
  ar("consentScreen", consentScreen);
  ar("consentChoicesScreen", consentChoicesScreen);
  ar("interlude", interlude);
  ar("linkBox", linkBox);
  ar("communityLink", communityLink);
  ar("chatLink", chatLink);
  ar("helpLink", helpLink);
  ar("tosLink", tosLink);
  ar("privacyLink", privacyLink);
}

void SettingsConfig::Check(Problems& problems) const {
  CheckLink(problems, "tosLink", tosLink);
  CheckLink(problems, "privacyLink", privacyLink);
}

const SettingsConfig& TheSettingsConfig() { return Lifecycle::Instance()->Config().Get<SettingsConfig>(); }

void AddSettingsLinks(ScreenLinks& links) {
  links.Add(ScreenLink::Settings, [](const LinkRequest& request) {
    Menu().PushScreen(TheSettingsConfig().settingsScreen, {}, request.closed);
  });
}

}  // namespace morvane::views
