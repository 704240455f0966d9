#pragma once
// A player who fights the game's own battles, without a display.
//
//   Open({{"rat", "rat"}});      // the scene, with one wave
//   Tap("battle_selection.fightBtn");
//   Play(5);
#include <sstream>

#include "../../gamestate/running_game.h"
#include "../../ui/player.h"
#include "engine/templates/templates.h"
#include "engine/widgets/image.h"
#include "foundation/base/context_store.h"
#include "foundation/content/main_config.h"
#include "foundation/ports.h"
#include "gamestate/classes.h"
#include "gamestate/transactions/heroes.h"
#include "gamestate/transactions/progress.h"
#include "rules/battle/classes.h"
#include "rules/dungeon/classes.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/classes.h"
#include "services/platform/desktop/desktop.h"
#include "services/platform/platform_services.h"
#include "views/battle/battle_context.h"
#include "views/battle/classes.h"
#include "views/battle/launcher.h"
#include "views/common/classes.h"

namespace morvane::views {

// Notes what it is told.
struct NotedBattle final : PreparedBattle {
  NotedBattle(Waves enemies, std::string& aLog) : PreparedBattle(std::move(enemies)), log(aLog) {}

  std::string& log;
  bool canStart = true;
  std::optional<std::vector<HeroStateData>> before;
  mutable std::optional<std::vector<HeroStateData>> after;
  mutable std::vector<std::string> formation;

  std::optional<std::vector<HeroStateData>> HeroStates() const override { return before; }
  void OnFormationSelected(const std::vector<std::string>& chosen) const override { formation = chosen; }
  bool OnStart() const override { return canStart && Note("started "); }
  bool OnHealthResult(const std::vector<HeroStateData>& states) const override {
    after = states;
    return true;
  }
  bool OnWon() const override { return Note("won "); }
  void OnLost() const override { log += "lost "; }

 private:
  bool Note(const char* what) const {
    log += what;
    return true;
  }
};

struct BattleTest : PlayerTest {
  BattleTest() {
    for (const AssetClasses table :
         {GamestateAssets(), BattleAssets(), HeroAssets(), DungeonAssets(), CommonViewAssets(), BattleViewAssets()}) {
      content.AddClasses(table);
    }
    engine.templates.AddClasses(CommonViewComponents());
    engine.templates.AddClasses(BattleViewComponents());
    content.AddFile("scenes/dungeon.yaml", "class: Canvas\nid: dungeon_v2\nparts: [menu_layer]");
    content.Read();
    ui.emplace(engine, content, files, clock);
    const MainConfig& config = *content.Find<MainConfig>("main_config");
    ui->lifecycle.SetMainConfig(config);
    rules.emplace(config, db, clock, random);
  }

  HeroRef Hero(const std::string& type, int32_t level) {
    const HeroConfig& config = *content.Find<HeroConfig>(type);
    return std::make_shared<HeroData>(type + "_1", config.heroId, level, config.baseRarity);
  }
  Waves MakeWaves(const std::vector<std::vector<std::string>>& kinds, int32_t level = 1) {
    Waves waves;
    for (const auto& wave : kinds) {
      EncounterFormation& formation = waves.emplace_back();
      for (const std::string& kind : wave) {
        const HeroConfig* type = content.Find<HeroConfig>(kind);
        formation.push_back({.id = "",
                             .config = type,
                             .level = level,
                             .rarity = type->baseRarity,
                             .isBoss = type->baseRarity == Rarity::Rare});
      }
    }
    return waves;
  }

  // Five heroes, who stand where they stood last, against `battle`.
  BattleContextConfig MakeRecord(Waves waves, int32_t level = 10) {
    battle = std::make_shared<NotedBattle>(std::move(waves), log);
    BattleContextConfig record = MakeBattle(&BattleContextScreenConfigs::dungeonBattles,
                                            TemplateRef<PlaceMark>(content.FindTemplate("cellar_battlefield")), battle);
    record.availableHeroes.clear();
    record.formation.clear();
    for (const char* kind : {"guardian", "warrior", "support", "mage", "archer"}) {
      record.availableHeroes.push_back(Hero(kind, level));
      record.formation.push_back(std::string(kind) + "_1");
    }
    record.randomSeed = 7;
    return record;
  }
  void Open(BattleContextConfig record) {
    StartBattle(std::move(record));
    Play(0.3f);
  }
  BattleContext& Battle() { return *BattleContext::Instance(); }

  void TearDown() override {
    for (const std::string& line : content.problems.Lines()) {
      const bool isOfTutorials = line.find("utorial") != line.npos;  // they live on a higher floor
      if (!isOfTutorials) ADD_FAILURE() << line;
    }
  }

  RemoteValues server;
  ContextConfigStore records;
  BattleSettingsManager battleSettings{files};
  SecretStore secrets;
  RunningGame running{files, secrets};
  TransactionDBManager& db = running.db;
  Desktop desktop{timer, clock, {}};
  PlatformServices platform{desktop.Complete(), content, files, clock, timer, random, bus};
  CommonViews views;
  std::optional<GameRules> rules;
  std::string log;
  std::shared_ptr<NotedBattle> battle;
};

}  // namespace morvane::views
