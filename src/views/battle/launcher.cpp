#include "views/battle/launcher.h"

#include "foundation/base/context_store.h"
#include "gamestate/transactions/heroes.h"
#include "rules/dungeon/active_delvehold.h"
#include "rules/dungeon/cheat_state.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/loading_screen.h"
#include "views/common/return_records.h"

namespace morvane::views {

BattleContextConfig MakeBattle(AssetRef<BattleContextScreenFlowConfig> BattleContextScreenConfigs::*flow,
                               TemplateRef<PlaceMark> scene, Waves waves) {
  const HeroManager& heroes = *HeroManager::Instance();
  BattleContextConfig battle;
  battle.screenFlowConfig = Lifecycle::Instance()->Config().Get<BattleContextScreenConfigs>().*flow;
  battle.sceneReference = scene;
  battle.waves = std::move(waves);
  battle.availableHeroes = heroes.GetOrderedHeroList();
  battle.formation = heroes.GetLastFormation();
  battle.formationSelected = [&db = heroes.db](const std::vector<std::string>& formation) {
    (void)db.ApplyTransaction(
        HeroFormationSet(formation));  // when it is refused, the next battle begins with the old one
  };
  battle.modifierGetter = [] {
    std::vector<const AbstractBattleModifierConfig*> modifiers;
    const Dungeons* game = Dungeons::Instance();
    if (const auto* shield = game ? game->boosts.TryGetShieldModifier() : nullptr) modifiers.push_back(shield);
    return modifiers;
  };
  return battle;
}

void StartBattle(BattleContextConfig battle) {
  ContextConfigStore::Instance()->StoreConfig(std::move(battle));
  LoadingScreenContext::TriggerLoading([] { Lifecycle::Instance()->SwitchState(SceneMapping::Battle); });
}

// Marks what the dungeon shows when the player comes back.
static void SetUnlockedNewArea(const ProgressBattle& battle) {
  if (const auto record = ContextConfigStore::Instance()->GetConfig<DungeonReturnConfig>()) {
    record->unlockedNewArea = battle.dungeonReward.hasKey;
  }
}

static void StartProgressBattle(std::optional<ProgressBattle> prepared, const Dungeon& dungeon,
                                const DungeonReturnConfig& wayBack) {
  if (!prepared) return;
  TransactionDBManager& db = dungeon.game.db;
  const auto fight = std::make_shared<const ProgressBattle>(std::move(*prepared));
  ContextConfigStore::Instance()->StoreConfig(wayBack);
  if (CheatState::IsOn(&CheatState::skipAndWinBattle)) {
    if (fight->OnWon(db)) SetUnlockedNewArea(*fight);
    return Lifecycle::Instance()->SwitchState(SceneMapping::Dungeon);
  }
  if (CheatState::IsOn(&CheatState::botMode)) return (void)fight->OnWon(db);

  BattleContextConfig battle =
      MakeBattle(&BattleContextScreenConfigs::dungeonBattles, dungeon.config.battleScene, fight->waves);
  battle.rewardContainer = {fight, &*fight->rewards};
  battle.dungeonReward = fight->dungeonReward;
  battle.battleStartAction = [fight] { fight->OnStart(); };
  battle.battleWonAction = [fight, &db] {
    if (fight->OnWon(db)) SetUnlockedNewArea(*fight);
  };
  battle.battleLostAction = [fight] { fight->OnLost(); };
  battle.tutorialBattle = wayBack.returnType == DungeonReturnConfig::ReturnType::Adventure && TutorialIsActive();
  StartBattle(std::move(battle));
}

static DungeonReturnConfig WayBackTo(const Dungeon& dungeon, DungeonReturnConfig::ReturnType type) {
  DungeonReturnConfig back;
  back.returnType = type;
  back.locationId = dungeon.location.Id();
  back.dungeonId = dungeon.Id();
  return back;
}

// What was earned until now must not depend on how the battle ends.
static void SaveDungeon() {
  if (auto* delvehold = ActiveDelvehold::Instance()) (void)delvehold->ForceSave();
}

void StartMilestoneFight(DungeonArea& area) {
  SaveDungeon();
  DungeonReturnConfig back = WayBackTo(area.dungeon, DungeonReturnConfig::ReturnType::AreaFight);
  back.areaId = area.Id();
  StartProgressBattle(PrepareMilestoneFight(area, TutorialIsActive()), area.dungeon, std::move(back));
}

void StartAdventureFight(AdventurePath& path, int32_t point) {
  SaveDungeon();
  const Dungeon& dungeon = path.adventure.dungeon;
  StartProgressBattle(PrepareAdventureFight(path, point, TutorialIsActive()), dungeon,
                      WayBackTo(dungeon, DungeonReturnConfig::ReturnType::Adventure));
}

}  // namespace morvane::views
