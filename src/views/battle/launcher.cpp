#include "views/battle/launcher.h"

#include "foundation/base/context_store.h"
#include "rules/dungeon/active_delvehold.h"
#include "rules/dungeon/cheat_state.h"
#include "rules/dungeon/game_rules.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/loading_screen.h"

namespace morvane::views {

using ReturnType = DungeonReturnConfig::ReturnType;

// ---- every battle

BattleContextConfig MakeBattle(AssetRef<BattleContextScreenFlowConfig> BattleContextScreenConfigs::*flow,
                               TemplateRef<PlaceMark> scene, BattleRef prepared) {
  const HeroManager& heroes = Rules().heroes;
  return {.screenFlowConfig = Lifecycle::Instance()->Config().Get<BattleContextScreenConfigs>().*flow,
          .sceneReference = scene,
          .battle = std::move(prepared),
          .availableHeroes = heroes.GetOrderedHeroList(),
          .formation = heroes.GetLastFormation()};
}

static DungeonReturnConfig WayBackTo(const Dungeon& dungeon, ReturnType type) {
  return {.returnType = type, .locationId = dungeon.location.Id(), .dungeonId = dungeon.Id()};
}

DungeonReturnConfig WayBack(ReturnType type) {
  return CurrentDungeon() ? WayBackTo(*CurrentDungeon(), type) : DungeonReturnConfig{.returnType = type};
}

void StartBattle(BattleContextConfig battle) {
  if (CheatState::IsOn(&CheatState::skipAndWinBattle)) {
    (void)StoreVictory(*battle.battle);
    return Lifecycle::Instance()->SwitchState(battle.returnScene);
  }
  ContextConfigStore::Instance()->StoreConfig(std::move(battle));
  LoadingScreenContext::TriggerLoading([] { Lifecycle::Instance()->SwitchState(SceneMapping::Battle); });
}

void StartBattle(BattleContextConfig battle, DungeonReturnConfig wayBack) {
  // What was earned until now must not depend on how the battle ends.
  if (auto* delvehold = ActiveDelvehold::Instance()) (void)delvehold->ForceSave();
  ContextConfigStore::Instance()->StoreConfig(std::move(wayBack));
  StartBattle(std::move(battle));
}

// ---- those of a dungeon

static void StartProgressBattle(BattleRef prepared, const Dungeon& dungeon, DungeonReturnConfig wayBack) {
  if (!prepared) return;
  if (CheatState::IsOn(&CheatState::botMode)) return (void)prepared->OnWon();
  BattleContextConfig battle =
      MakeBattle(&BattleContextScreenConfigs::dungeonBattles, dungeon.config.battleScene, std::move(prepared));
  battle.tutorialBattle = wayBack.returnType == ReturnType::Adventure && TutorialIsActive();
  StartBattle(std::move(battle), std::move(wayBack));
}

void StartMilestoneFight(DungeonArea& area) {
  DungeonReturnConfig back = WayBackTo(area.dungeon, ReturnType::AreaFight);
  back.areaId = area.Id();
  StartProgressBattle(PrepareMilestoneFight(area, TutorialIsActive()), area.dungeon, std::move(back));
}

void StartAdventureFight(AdventurePath& path, int32_t point) {
  const Dungeon& dungeon = path.adventure.dungeon;
  StartProgressBattle(PrepareAdventureFight(path, point, TutorialIsActive()), dungeon,
                      WayBackTo(dungeon, ReturnType::Adventure));
}

}  // namespace morvane::views
