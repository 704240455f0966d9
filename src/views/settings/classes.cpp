#include "views/settings/classes.h"

#include "ui/lifecycle.h"
#include "ui/screens/screen_controller.h"
#include "views/common/screen_links.h"
#include "views/settings/language_select_screen.h"
#include "views/settings/settings_screen.h"
#include "views/settings/sign_in_panel.h"

namespace morvane::views {

void SettingsConfig::Serialize(Archive& ar) {
  ar("settingsScreen", settingsScreen);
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

ComponentClasses SettingsViewComponents() {
  static const ComponentClass classes[] = {
      ComponentClassOf<SettingsScreen, IScreen>("SettingsScreen"),
      ComponentClassOf<LevelButton>("LevelButton"),
      ComponentClassOf<SignInPanel>("SignInPanel"),
      ComponentClassOf<LanguageSelectScreen, IScreen>("LanguageSelectScreen"),
      ComponentClassOf<LanguageButton>("LanguageButton"),
  };
  return classes;
}

AssetClasses SettingsViewAssets() {
  static const AssetClass classes[] = {AssetClassOf<SettingsConfig>("SettingsConfig")};
  return classes;
}

void AddSettingsLinks(ScreenLinks& links) {
  links.Add(ScreenLink::Settings, [](const LinkRequest& request) {
    const auto& config = Lifecycle::Instance()->Config().Get<SettingsConfig>();
    Menu().PushScreen(config.settingsScreen, {}, request.closed);
  });
}

}  // namespace morvane::views
