#include "views/settings/classes.h"

#include "engine/engine.h"
#include "services/platform/desktop/desktop.h"
#include "ui/lifecycle.h"
#include "ui/screens/screen_controller.h"
#include "views/common/notice_dialog.h"
#include "views/common/screen_links.h"
#include "views/settings/consent/consent_screens.h"
#include "views/settings/developer/cheats.h"
#include "views/settings/developer/console_log_screen.h"
#include "views/settings/options/language_select_screen.h"
#include "views/settings/options/settings_screen.h"
#include "views/settings/options/sign_in_panel.h"
#include "views/settings/outside/interlude.h"
#include "views/settings/outside/link_buttons.h"
#include "views/settings/outside/social_prompt.h"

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

DesktopViews::DesktopViews(Desktop& desktop) {
  interlude_ = desktop.houseAds.InterludeWanted.Connect([&desktop] {
    Engine& engine = *Engine::Instance();
    engine.templates.Copy(TheSettingsConfig().interlude, engine.world.ActiveScene()).Play(desktop.houseAds);
  });
  failedLink_ = desktop.browser.Failed.Connect([](const std::string& link) {
    if (ScreenController* menu = ScreenController::MenuInstance()) {
      menu->PushScreen(TheSettingsConfig().linkBox, {.text = link});
    }
  });
}

ComponentClasses SettingsViewComponents() {
  static const ComponentClass classes[] = {
      ComponentClassOf<SettingsScreen, IScreen>("SettingsScreen"),
      ComponentClassOf<LevelButton>("LevelButton"),
      ComponentClassOf<SignInPanel>("SignInPanel"),
      ComponentClassOf<LanguageSelectScreen, IScreen>("LanguageSelectScreen"),
      ComponentClassOf<DSGVOScreen_v2, IScreen>("DSGVOScreen_v2"),
      ComponentClassOf<DSGVOManageScreen_v2, IScreen>("DSGVOManageScreen_v2"),
      ComponentClassOf<VideoInterlude>("VideoInterlude"),
      ComponentClassOf<LinkButton>("LinkButton"),
      ComponentClassOf<HelpPageButton>("HelpPageButton"),
      ComponentClassOf<SocialPrompt>("SocialPrompt"),
      ComponentClassOf<ConsoleLogScreen, IScreen>("ConsoleLogScreen"),
      ComponentClassOf<ConsoleLogScreenEntry>("ConsoleLogScreenEntry"),
      ComponentClassOf<DebugScreenController>("DebugScreenController"),
  };
  return classes;
}

AssetClasses SettingsViewAssets() {
  static const AssetClass classes[] = {AssetClassOf<SettingsConfig>("SettingsConfig"),
                                       AssetClassOf<CheatConfig>("CheatConfig")};
  return classes;
}

void AddSettingsLinks(ScreenLinks& links) {
  links.Add(ScreenLink::Settings, [](const LinkRequest& request) {
    Menu().PushScreen(TheSettingsConfig().settingsScreen, {}, request.closed);
  });
}

}  // namespace morvane::views
