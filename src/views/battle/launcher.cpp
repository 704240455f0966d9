#include "views/battle/launcher.h"

#include "foundation/base/context_store.h"
#include "gamestate/transactions/heroes.h"
#include "rules/dungeon/active_delvehold.h"
#include "rules/dungeon/cheat_state.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/loading_screen.h"

namespace morvane::views {

using ReturnType = DungeonReturnConfig::ReturnType;

// ---- every battle

BattleContextConfig MakeBattle(AssetRef<BattleContextScreenFlowConfig> BattleContextScreenConfigs::*flow,
                               TemplateRef<PlaceMark> scene, Waves waves) {
  const HeroManager& heroes = Rules().heroes;
  BattleContextConfig battle;
  battle.screenFlowConfig = Lifecycle::Instance()->Config().Get<BattleContextScreenConfigs>().*flow;
  battle.sceneReference = scene;
  battle.waves = std::move(waves);
  battle.availableHeroes = heroes.GetOrderedHeroList();
  battle.formation = heroes.GetLastFormation();
  // When it is refused, the next battle begins with the old one.
  battle.formationSelected = [&db = heroes.db](const std::vector<std::string>& formation) {
    (void)db.ApplyTransaction(HeroFormationSet(formation));
  };
  return battle;
}

BattleContextConfig MakeBattle(AssetRef<BattleContextScreenFlowConfig> BattleContextScreenConfigs::*flow,
                               TemplateRef<PlaceMark> scene, ProgressBattle prepared) {
  const auto fight = std::make_shared<const ProgressBattle>(std::move(prepared));
  BattleContextConfig battle = MakeBattle(flow, scene, fight->waves);
  battle.rewardContainer = {fight, &*fight->rewards};
  battle.dungeonReward = fight->dungeonReward;
  battle.battleStartAction = [fight] {
    fight->OnStart();
    return true;
  };
  battle.battleWonAction = [fight, &db = Rules().db] { return fight->OnWon(db); };
  battle.battleLostAction = [fight] { fight->OnLost(); };
  return battle;
}

std::vector<const AbstractBattleModifierConfig*> VideoShield() {
  const GameRules* game = GameRules::Instance();
  const auto* shield = game ? game->boosts.TryGetShieldModifier() : nullptr;
  if (!shield) return {};
  return {shield};
}

static DungeonReturnConfig WayBackTo(const Dungeon& dungeon, ReturnType type) {
  return {.returnType = type, .locationId = dungeon.location.Id(), .dungeonId = dungeon.Id()};
}

DungeonReturnConfig WayBack(ReturnType type) {
  return CurrentDungeon() ? WayBackTo(*CurrentDungeon(), type) : DungeonReturnConfig{.returnType = type};
}

void StartBattle(BattleContextConfig battle) {
  if (CheatState::IsOn(&CheatState::skipAndWinBattle)) {
    if (battle.battleWonAction) battle.battleWonAction();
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

static void StartProgressBattle(std::optional<ProgressBattle> prepared, const Dungeon& dungeon,
                                DungeonReturnConfig wayBack) {
  if (!prepared) return;
  if (CheatState::IsOn(&CheatState::botMode)) return (void)prepared->OnWon(dungeon.game.db);
  BattleContextConfig battle =
      MakeBattle(&BattleContextScreenConfigs::dungeonBattles, dungeon.config.battleScene, std::move(*prepared));
  battle.modifierGetter = VideoShield;
  battle.battleWonAction = [store = battle.battleWonAction, opensArea = battle.dungeonReward.hasKey] {
    if (!store()) return false;
    const auto back = ContextConfigStore::Instance()->GetConfig<DungeonReturnConfig>();
    if (back) back->unlockedNewArea = opensArea;
    return true;
  };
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
