#include "views/dungeon/classes.h"

#include "views/dungeon/dungeon_context.h"
#include "views/dungeon/map/village.h"
#include "views/dungeon/map/world_map.h"
#include "views/dungeon/progress/adventure_screen.h"
#include "views/dungeon/progress/quest_screen.h"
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
      // what hangs over things
      ComponentClassOf<ValueLabel, FloatingUI, Poolable>("ValueLabel"),
      ComponentClassOf<AreaLabel, FloatingUI, Poolable>("AreaLabel"),
      ComponentClassOf<LockLabel, FloatingUI, Poolable>("LockLabel"),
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
      ComponentClassOf<AdventureMapPath>("AdventureMapPath"),
      ComponentClassOf<AdventureMapPoint>("AdventureMapPoint"),
      ComponentClassOf<QuestHud>("QuestHud"),
      ComponentClassOf<QuestCard>("QuestCard"),
      ComponentClassOf<QuestCompletedBanner>("QuestCompletedBanner"),
      ComponentClassOf<QuestScreen, IScreen>("QuestScreen"),
  };
  return classes;
}

void AddDungeonLinks(ScreenLinks& links) {
  const auto add = [&links](ScreenLink link, auto open) {
    links.Add(link, [open](const LinkRequest& request) {
      if (DungeonContext* context = DungeonContext::Instance()) open(*context, request);
    });
  };
  using Context = DungeonContext;
  add(ScreenLink::Dungeon, [](Context& context, const LinkRequest&) { context.OpenDungeon(); });
  add(ScreenLink::Map, [](Context& context, const LinkRequest&) { context.OpenMap(); });
  add(ScreenLink::Village, [](Context& context, const LinkRequest& request) { context.OpenVillage(request); });
  add(ScreenLink::UpgradeArea, [](Context& context, const LinkRequest& request) { context.OpenUpgradeArea(request); });
  add(ScreenLink::UpgradeWisp, [](Context& context, const LinkRequest&) { context.OpenUpgradeWisp(); });
  add(ScreenLink::UpgradeCrystal, [](Context& context, const LinkRequest&) { context.OpenUpgradeCrystal(); });
  add(ScreenLink::Adventure, [](Context& context, const LinkRequest&) { context.OpenAdventure(); });
  add(ScreenLink::Statistics, [](Context& context, const LinkRequest&) { context.OpenStatistics(); });
  add(ScreenLink::CrystalRefill, [](Context& context, const LinkRequest&) { context.OpenCrystalRefill(); });
}

}  // namespace morvane::views
