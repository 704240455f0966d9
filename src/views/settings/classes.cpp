#include "views/settings/classes.h"

#include "views/settings/consent/consent_screens.h"
#include "views/settings/developer/cheats.h"
#include "views/settings/developer/console_log_screen.h"
#include "views/settings/openers.h"
#include "views/settings/options/language_select_screen.h"
#include "views/settings/options/settings_screen.h"
#include "views/settings/options/sign_in_panel.h"
#include "views/settings/outside/interlude.h"
#include "views/settings/outside/link_buttons.h"
#include "views/settings/outside/social_prompt.h"

namespace morvane::views {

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

}  // namespace morvane::views
