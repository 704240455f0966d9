// What stands around the world: navigation, money, marks.
#include "ui/button.h"
#include "ui/screen_controller.h"
#include "view_test.h"
#include "views/common/dungeon_hud.h"
#include "views/common/navigation.h"

namespace morvane::views {
namespace {

struct BarsTest : ViewTest {
  // The links lead to a list of what was opened.
  void Begin() {
    ViewTest::Begin();
    for (const ScreenLink link : {ScreenLink::Dungeon, ScreenLink::Map, ScreenLink::Village, ScreenLink::Heroes}) {
      views.links.Add(link, [this, link](const LinkRequest&) { opened.push_back(link); });
    }
    if (!delvehold->LoadDungeon(*dungeons->Find("location_01", "dungeon_01"))) FAIL();
    delvehold->OnSceneLoaded();
  }
  void ShowBars() {
    engine.templates.Copy(*content.FindTemplate("dungeon_hud"), Board());
    engine.templates.Copy(*content.FindTemplate("main_hud"), Board());
    Play(0.5f);
  }
  std::vector<ScreenLink> opened;
};

TEST_F(BarsTest, StandAroundTheDungeon) {
  Begin();
  Give({.currencyRewards = {{InventoryCurrencyType::XP, 0, 8230}, {InventoryCurrencyType::Valor, 0, 316}},
        .hardCurrencyRewards = {{HardCurrencyType::Gems, 45}}});
  ShowBars();
  dungeons->boosts.session.AddSessionBoost(SessionBoostType::Boost_MoreWisps, 280);
  Play(0.1f);
  Shot("bars");
  Tap("dungeon_hud.mainCurrencyButton");
  Shot("bars_cash_info");
}

// However often screens ask for the bar, a tap counts once, and none while it is away.
TEST_F(BarsTest, NavigationAnswersOnce) {
  Begin();
  ShowBars();
  NotifyAll(ShowNavigation{});
  NotifyAll(ShowNavigation{});
  Tap("main_hud.mapButton");
  EXPECT_EQ(opened, std::vector{ScreenLink::Map});
  const glm::vec2 map = Part("main_hud.mapButton").Get<Widget>()->ScreenPosition();
  NotifyAll(HideNavigation{});
  engine.input.Press(0, map);
  Play(0.02f);
  engine.input.Lift(0, map);
  Play(0.3f);
  EXPECT_EQ(opened.size(), 1);
}

}  // namespace
}  // namespace morvane::views
