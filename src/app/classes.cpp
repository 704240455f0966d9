#include "app/classes.h"

#include "app/boot_context.h"
#include "app/notification_plan.h"
#include "engine/components.h"
#include "foundation/assets.h"
#include "gamestate/assets.h"
#include "rules/battle/battle_assets.h"
#include "rules/dungeon/dungeon_assets.h"
#include "rules/heroes/hero_assets.h"
#include "tutorial/tutorial_classes.h"
#include "ui/components.h"
#include "views/battle/battle_views.h"
#include "views/common/common_views.h"
#include "views/dungeon/dungeon_views.h"
#include "views/heroes/hero_views.h"
#include "views/settings/settings_views.h"

namespace morvane::app {

static ComponentClasses AppComponents() {
  static const ComponentClass classes[] = {ComponentClassOf<BootContext>("BootContext")};
  return classes;
}

static AssetClasses AppAssets() {
  static const AssetClass classes[] = {AssetClassOf<GlobalNotificationBalancing>("GlobalNotificationBalancing")};
  return classes;
}

void AddAllClasses(AssetStore& content, Templates& templates, ScriptClasses& scripts) {
  for (const AssetClasses table : {
           FoundationAssets(),
           EngineAssets(),
           UiAssets(),
           GamestateAssets(),
           BattleAssets(),
           HeroAssets(),
           DungeonAssets(),
           CommonViewAssets(),
           BattleViewAssets(),
           HeroViewAssets(),
           SettingsViewAssets(),
           TutorialAssets(),
           AppAssets(),
       }) {
    content.AddClasses(table);
  }
  for (const ComponentClasses table : {
           EngineComponents(),
           UiComponents(),
           CommonViewComponents(),
           BattleViewComponents(),
           HeroViewComponents(),
           DungeonViewComponents(),
           SettingsViewComponents(),
           TutorialComponents(),
           AppComponents(),
       }) {
    templates.AddClasses(table);
  }
  for (const Kinds table : {DungeonConditions(), CommonViewConditions(), TutorialConditions()}) {
    scripts.AddConditions(table);
  }
  scripts.AddCommands(TutorialCommands());
  content.KnowsAllClasses();
}

}  // namespace morvane::app
