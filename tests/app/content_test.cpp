// The content check: lists every mistake of `content/` in one go, with file, line and field.
#include "foundation/content/main_config.h"
#include "foundation/text/language.h"
#include "game_test.h"
#include "rules/dungeon/classes.h"
#include "rules/dungeon/config/dungeon_config.h"
#include "rules/modes/labyrinth/run/battles.h"
#include "rules/modes/village/village_check.h"
#include "tutorial/tutorial_check.h"
#include "ui/screens/screen_check.h"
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

}  // namespace
}  // namespace morvane::app
