// The content check: lists every mistake of `content/` in one go, with file, line and field.
#include "foundation/content/main_config.h"
#include "foundation/text/language.h"
#include "game_test.h"
#include "rules/dungeon/classes.h"
#include "rules/dungeon/config/dungeon_config.h"
#include "rules/heroes/characters.h"
#include "rules/heroes/summon/summoning_config.h"
#include "rules/modes/labyrinth/run/battles.h"
#include "rules/modes/village/hunt/hunt.h"
#include "rules/modes/village/siege/siege.h"
#include "rules/modes/village/village_check.h"
#include "tutorial/tutorial_check.h"
#include "ui/controls/text_fit.h"
#include "ui/screens/screen_check.h"
#include "ui/screens/screen_controller.h"
#include "views/common/cards/encounter_preview.h"
#include "views/shop/shop_check.h"

namespace morvane::app {
namespace {

using ContentTest = GameTest;

TEST_F(ContentTest, HasNoMistakes) {
  Start();
  Play(3);  // screens need a running game
  AssetStore& content = game->content;
  content.Check();
  for (const MainConfig* config : content.All<MainConfig>()) {
    if (config->Find<LocationConfigList>()) CheckDungeons(*config, content.problems);
    if (config->Find<LocationConfigList>()) CheckVillage(*config, content.problems);
    CheckLabyrinthEnemies(*config, content.problems);
    if (const auto* heroes = config->Find<Characters>()) {
      CheckThatAllCanBeSummoned(heroes->characterConfigList, content);
    }
  }
  game->engine.templates.Check(game->engine.world);
  CheckScreens(game->engine, content);
  CheckShop(game->engine, content);
  CheckTutorials(game->engine, content);
  CheckTranslations(content);
  CheckNothingIsUntranslated(content);
  CheckPictures(content);
  content.CheckUse();
  for (const std::string& mistake : content.problems.Lines()) ADD_FAILURE() << mistake;
}

// All waves lie side by side, a page for each.
TEST_F(ContentTest, EveryWaveFindsRoomInTheBoxBeforeItsBattle) {
  Start();
  Play(3);
  Waves waves;
  const auto add = [&waves](const Waves& more) { waves.insert(waves.end(), more.begin(), more.end()); };
  const VillageSiege siege(*game->rules);
  for (int32_t campaign = 1; siege.config.HasRung({campaign, 1}); ++campaign) {
    for (int32_t level = 1; siege.config.HasRung({campaign, level}); ++level) add(siege.GetWaves({campaign, level}));
  }
  for (Dungeon& dungeon : game->rules->locations.front().dungeons) {
    for (const DungeonArea& area : dungeon.areas) {
      for (int32_t level = 0; level >= 0; level = area.Milestones().GetNextMilestone(level)) {
        add(area.GetMilestoneWaves(level));
      }
    }
    for (const AdventurePath& path : dungeon.adventure.paths) {
      for (int32_t point = 0; point < path.config.GetBattleCount(); ++point) add(path.GetBattleWaves(point));
    }
  }
  for (const auto& hunt : game->rules->Section<VillageSiegeHuntConfig>().huntModes) {
    for (int32_t level = 0; level < hunt->maxLevel; ++level) {
      add(HuntMode(*game->rules, *hunt, game->huntMemory).GetWaves(level));
    }
  }
  const TemplateRef<BattleInfoScreen> box(game->content.FindTemplate("battle_info"));
  Menu().PushScreen(box, {.waves = waves});
  Play(0.05f);
  game->engine.display.LayOut(game->engine.world);
  const std::vector<HeroCard*> cards = Menu().GetCurrentScreen()->Object().AllBelow<HeroCard>();
  EXPECT_GT(cards.size(), waves.size());
  std::set<std::string> mistakes;
  for (const HeroCard* card : cards) {
    if (const SceneObject* holder = FindBurstHolder(*card->Object().Get<Widget>())) {
      mistakes.insert("a card sticks out of " + holder->name);
    }
    for (Label* words : card->Object().AllBelow<Label>()) {
      if (const auto misfit = FindMisfit(*words)) mistakes.insert(*misfit);
    }
  }
  for (const std::string& mistake : mistakes) ADD_FAILURE() << mistake;
}

}  // namespace
}  // namespace morvane::app
