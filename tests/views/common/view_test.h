#pragma once
// A player who looks at parts of the interface, with the rules of the game behind it.
//
//   Begin();
//   HeroCard& card = Show<HeroCard>("hero_card", {270, 400});
//   card.OnShow(Hero("mage", 12));
//   Shot("hero_card");
#include "../../gamestate/running_game.h"
#include "../../ui/player.h"
#include "engine/templates/templates.h"
#include "foundation/content/main_config.h"
#include "foundation/flow/script_classes.h"
#include "gamestate/classes.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/progress.h"
#include "rules/battle/classes.h"
#include "rules/dungeon/active_delvehold.h"
#include "rules/dungeon/classes.h"
#include "rules/heroes/classes.h"
#include "rules/heroes/roster/hero_manager.h"
#include "services/platform/desktop/desktop.h"
#include "services/platform/platform_services.h"
#include "views/common/classes.h"

namespace morvane::views {

struct ViewTest : PlayerTest {
  ViewTest() {
    for (const AssetClasses table :
         {GamestateAssets(), BattleAssets(), HeroAssets(), DungeonAssets(), CommonViewAssets()}) {
      content.AddClasses(table);
    }
    scripts.AddConditions(DungeonConditions());
    scripts.AddConditions(CommonViewConditions());
    engine.templates.AddClasses(CommonViewComponents());
    Plug({});
  }
  // Before `Begin`: libraries of the test's own in place of the desktop's.
  void Plug(Device device) { platform.emplace(desktop.Complete(device), content, files, clock, timer, random, bus); }

  void Begin() {
    PlayerTest::Begin(R"(class: Canvas
parts:
- Box: [Image: {color: night}, Box board]
- menu_layer
- tutorial_layer
- effect_layer)");
    const MainConfig& config = ui->lifecycle.Config();
    Apply(InitGameTransaction{.installDate = 1, .installVersion = "1.0.0", .startingCash = 1250});
    rules.emplace(config, db, clock, random);
    delvehold.emplace(*rules, [this] { return content.Find<HeroConfig>("warrior"); });
  }
  void TearDown() override {
    for (const std::string& line : content.problems.Lines()) {
      if (line.starts_with("ui/common/")) ADD_FAILURE() << line;
    }
  }

  void Apply(Transaction transaction) {
    if (!db.ApplyTransaction(std::move(transaction))) throw std::logic_error("the test's own step was refused");
  }
  void Give(RewardsContainer rewards) { Apply(TutorialSetIdWithRewardTransaction_v2{"gift", "", rewards}); }

  HeroRef Hero(const std::string& type, int32_t level, Rarity rarity = Rarity::Unknown) {
    const HeroConfig* config = content.Find<HeroConfig>(type);
    return std::make_shared<HeroData>(random.Guid(), type, level,
                                      rarity == Rarity::Unknown ? config->baseRarity : rarity);
  }
  GearRef Item(const std::string& type, int32_t level = 1, bool refined = false) {
    return std::make_shared<GearData>(content.Find<GearItemConfig>(type)->GenerateGearData(random, level, refined));
  }

  // A copy of the template with its middle at a point of the stage.
  template <class T>
  T& Show(const char* name, glm::vec2 at) {
    SceneObject& copy = engine.templates.Copy(*content.FindTemplate(name), Board());
    copy.Get<Widget>()->MoveTo(at);
    return *copy.Get<T>();
  }
  SceneObject& Board() { return *engine.world.ActiveScene().FindBelow("board"); }

  ScriptClasses scripts;
  SecretStore secrets;
  RunningGame running{files, secrets};
  TransactionDBManager& db = running.db;
  Desktop desktop{timer, clock, {}};
  std::optional<PlatformServices> platform;
  CommonViews views;
  std::optional<GameRules> rules;
  std::optional<ActiveDelvehold> delvehold;
};

}  // namespace morvane::views
