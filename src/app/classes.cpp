#include "app/classes.h"

#include "app/boot_context.h"
#include "app/intro.h"
#include "app/notification_plan.h"
#include "engine/classes.h"
#include "foundation/classes.h"
#include "gamestate/classes.h"
#include "rules/battle/classes.h"
#include "rules/dungeon/classes.h"
#include "rules/heroes/classes.h"
#include "rules/modes/classes.h"
#include "rules/shop/classes.h"
#include "services/classes.h"
#include "tutorial/classes.h"
#include "ui/classes.h"
#include "views/account/classes.h"
#include "views/battle/classes.h"
#include "views/common/classes.h"
#include "views/dungeon/classes.h"
#include "views/heroes/classes.h"
#include "views/modes/labyrinth/classes.h"
#include "views/modes/village/classes.h"
#include "views/settings/classes.h"
#include "views/shop/classes.h"

namespace morvane::app {

static ComponentClasses AppComponents() {
  static const ComponentClass classes[] = {
      ComponentClassOf<BootContext>("BootContext"),
      ComponentClassOf<Intro>("Intro"),
  };
  return classes;
}

static AssetClasses AppAssets() {
  static const AssetClass classes[] = {AssetClassOf<GlobalNotificationBalancing>("GlobalNotificationBalancing")};
  return classes;
}

void AddAllClasses(AssetStore& content, Templates& templates, ScriptClasses& scripts) {
  for (const AssetClasses table : {
           FoundationAssets(),    EngineAssets(),     UiAssets(),           GamestateAssets(), BattleAssets(),
           HeroAssets(),          DungeonAssets(),    ModeAssets(),         ShopAssets(),      ServiceAssets(),
           CommonViewAssets(),    BattleViewAssets(), DungeonViewAssets(),  HeroViewAssets(),  VillageViewAssets(),
           LabyrinthViewAssets(), ShopViewAssets(),   SettingsViewAssets(), TutorialAssets(),  AppAssets(),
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
           LabyrinthViewComponents(),
           VillageViewComponents(),
           ShopViewComponents(),
           SettingsViewComponents(),
           AccountViewComponents(),
           TutorialComponents(),
           AppComponents(),
       }) {
    templates.AddClasses(table);
  }
  for (const Kinds table : {DungeonConditions(), ShopConditions(), CommonViewConditions(), TutorialConditions()}) {
    scripts.AddConditions(table);
  }
  scripts.AddCommands(TutorialCommands());
  content.KnowsAllClasses();
}

}  // namespace morvane::app
