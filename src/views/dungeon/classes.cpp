#include "views/dungeon/classes.h"

#include "views/dungeon/dungeon_context.h"
#include "views/dungeon/map/village.h"
#include "views/dungeon/map/world_map.h"
#include "views/dungeon/openers.h"
#include "views/dungeon/progress/adventure_screen.h"
#include "views/dungeon/progress/quest_screen.h"
#include "views/dungeon/scene/celebrations.h"
#include "views/dungeon/scene/close_up.h"
#include "views/dungeon/scene/exit_question.h"
#include "views/dungeon/scene/hud_guest.h"
#include "views/dungeon/scene/review_prompt.h"
#include "views/dungeon/scene/welcome_back.h"
#include "views/dungeon/upgrades/efficiency_card.h"
#include "views/dungeon/upgrades/offline_income_screen.h"
#include "views/dungeon/upgrades/statistics_screen.h"
#include "views/dungeon/upgrades/upgrade_area_screen.h"
#include "views/dungeon/upgrades/upgrade_building_screens.h"
#include "views/dungeon/world/dungeon_finished_fx.h"

namespace morvane::views {

ComponentClasses DungeonViewComponents() {
  static const ComponentClass classes[] = {
      // the main scene and its views
      ComponentClassOf<DungeonContext>("DungeonContext"),
      ComponentClassOf<DungeonInstance>("DungeonInstance"),
      ComponentClassOf<AreaInstance>("AreaInstance"),
      ComponentClassOf<IdleBattleView>("IdleBattleView"),
      ComponentClassOf<CrystalInstance>("CrystalInstance"),
      ComponentClassOf<WispViewManager>("WispViewManager"),
      ComponentClassOf<WispView>("WispView"),
      ComponentClassOf<WorldMapContext>("WorldMapContext"),
      ComponentClassOf<WorldMapDungeonInstance>("WorldMapDungeonInstance"),
      ComponentClassOf<VillageContext>("VillageContext"),
      ComponentClassOf<VillageClickable>("VillageClickable"),
      // what happens there
      ComponentClassOf<WelcomeBack>("WelcomeBack"),
      ComponentClassOf<ReviewPrompt>("ReviewPrompt"),
      ComponentClassOf<ExitQuestion>("ExitQuestion"),
      ComponentClassOf<CloseUp>("CloseUp"),
      ComponentClassOf<HudGuest>("HudGuest"),
      ComponentClassOf<AdventureStarEffectTrigger>("AdventureStarEffectTrigger"),
      ComponentClassOf<FinishCelebration>("FinishCelebration"),
      // what hangs over things
      ComponentClassOf<ValueLabel, FloatingUI, Poolable>("ValueLabel"),
      ComponentClassOf<AreaLabel, FloatingUI, Poolable>("AreaLabel"),
      ComponentClassOf<LockLabel, FloatingUI, Poolable>("LockLabel"),
      ComponentClassOf<WispsLabel, FloatingUI, Poolable>("WispsLabel"),
      ComponentClassOf<CashNumber, FloatingUI, Poolable>("CashNumber"),
      ComponentClassOf<WorldMapUi, FloatingUI, Poolable>("WorldMapUi"),
      ComponentClassOf<VillageLabel, FloatingUI, Poolable>("VillageLabel"),
      // screens
      ComponentClassOf<UpgradeAreaScreen, IScreen>("UpgradeAreaScreen"),
      ComponentClassOf<UpgradeWispScreen, IScreen>("UpgradeWispScreen"),
      ComponentClassOf<UpgradeCrystalScreen, IScreen>("UpgradeCrystalScreen"),
      ComponentClassOf<EfficiencyCard>("EfficiencyCard"),
      ComponentClassOf<EfficiencyDisplay>("EfficiencyDisplay"),
      ComponentClassOf<DungeonStatisticsScreen, IScreen>("DungeonStatisticsScreen"),
      ComponentClassOf<DungeonRewardScreen, IScreen>("DungeonRewardScreen"),
      ComponentClassOf<DungeonFinishedFx, FullScreenFX, Poolable>("DungeonFinishedFx"),
      ComponentClassOf<MapScreen, IScreen>("MapScreen"),
      ComponentClassOf<VillageScreen, IScreen>("VillageScreen"),
      // adventure and quests
      ComponentClassOf<AdventureScreen, IScreen>("AdventureScreen"),
      ComponentClassOf<AdventureMap>("AdventureMap"),
      ComponentClassOf<AdventureTrail>("AdventureTrail"),
      ComponentClassOf<AdventureMapPath>("AdventureMapPath"),
      ComponentClassOf<AdventureMapPoint>("AdventureMapPoint"),
      ComponentClassOf<QuestHud>("QuestHud"),
      ComponentClassOf<QuestCard>("QuestCard"),
      ComponentClassOf<QuestCompletedBanner>("QuestCompletedBanner"),
      ComponentClassOf<QuestScreen, IScreen>("QuestScreen"),
  };
  return classes;
}

AssetClasses DungeonViewAssets() {
  static const AssetClass classes[] = {AssetClassOf<DungeonScreensConfig>("DungeonScreensConfig")};
  return classes;
}

}  // namespace morvane::views
