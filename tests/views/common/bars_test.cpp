// What stands around the world: navigation, money, marks.
#include "ui/controls/button.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/screen_controller.h"
#include "view_test.h"
#include "views/common/hud/dungeon_hud.h"
#include "views/common/hud/navigation.h"

namespace morvane::views {
namespace {

struct BarsTest : ViewTest {
  // The links lead to a list of what was opened.
  void Begin() {
    ViewTest::Begin();
    for (const ScreenLink link : {ScreenLink::Dungeon, ScreenLink::Map, ScreenLink::Village, ScreenLink::Heroes}) {
      views.links.Add(link, [this, link](const LinkRequest&) { opened.push_back(link); });
    }
    if (!delvehold->LoadDungeon(*rules->Find("location_01", "dungeon_01"))) FAIL();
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
  rules->boosts.session.AddSessionBoost(SessionBoostType::Boost_MoreWisps, 280);
  Play(0.1f);
  Shot("bars");
  std::vector<std::string> counters;
  for (const Label* label : Part("dungeon_hud.currencyHud").AllBelow<Label>()) counters.push_back(label->Text());
  EXPECT_THAT(counters, testing::IsSupersetOf({"1.25k", "8.23k", "316", "45"}));
  EXPECT_TRUE(Part("wisp_boost_timer").IsActiveInTree());
  Tap("dungeon_hud.mainCurrencyButton");
  EXPECT_TRUE(Part("dungeon_hud.cashInfo").IsActiveInTree());
  Shot("bars_cash_info");
}

TEST_F(BarsTest, OneCounterExplainsItselfAtATime) {
  Begin();
  ShowBars();
  const std::pair<const char*, const char*> counters[] = {{"dungeon_hud.mainCurrencyButton", "dungeon_hud.cashInfo"},
                                                          {"dungeon_hud.xpButton", "dungeon_hud.xpInfo"},
                                                          {"dungeon_hud.valorButton", "dungeon_hud.valorInfo"}};
  for (const auto& [button, info] : counters) {
    Tap(button);
    for (const auto& [other, panel] : counters) EXPECT_EQ(Part(panel).IsActive(), panel == info) << button;
  }
}

// A player who pays one gem sees one less.
TEST_F(BarsTest, GemsAreCountedToTheLast) {
  Begin();
  Give({.hardCurrencyRewards = {{HardCurrencyType::Gems, 1234567}}});
  ShowBars();
  EXPECT_EQ(Part("dungeon_hud.gems").GetBelow<Label>()->Text(), "1234567");
}

#ifdef __SANITIZE_ADDRESS__
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*, size_t),
                                                         void (*freed)(const volatile void*));
static int allocations = 0;
static void Count(const volatile void*, size_t) { ++allocations; }

// Counters and marks cost nothing while nothing changes.
TEST_F(BarsTest, StandStill) {
  Begin();
  ShowBars();
  __sanitizer_install_malloc_and_free_hooks(Count, [](const volatile void*) {});
  allocations = 0;
  Play(2);
  EXPECT_EQ(allocations, 0);
}
#endif

// They make room for every screen, and are back when it has gone.
TEST_F(BarsTest, MakeRoom) {
  Begin();
  ShowBars();
  const SceneObject& hud = Part("dungeon_hud.container");
  EXPECT_TRUE(hud.IsActive());
  Menu().PushScreen(Which<IScreen>("pay_gems_screen"));
  Play(0.5f);
  EXPECT_FALSE(hud.IsActive());
  PressBack();
  Play(0.5f);
  EXPECT_TRUE(hud.IsActive());
  DungeonHud::Instance()->SetInDungeon(false);
  Play(0.1f);
  EXPECT_FALSE(hud.IsActive());
}

TEST_F(BarsTest, CashGlides) {
  Begin();
  ShowBars();
  const Label& cash = *Part("dungeon_hud.cash").GetBelow<Label>();
  EXPECT_EQ(cash.Text(), "1.25k");
  delvehold->Current()->AddCash(1000);
  Play(0.08f);
  EXPECT_NE(cash.Text(), "1.25k");
  EXPECT_NE(cash.Text(), "2.25k");
  Play(0.3f);
  EXPECT_EQ(cash.Text(), "2.25k");
}

// Where the player is, and while a tutorial runs, nothing calls him.
TEST_F(BarsTest, MarksCallFromElsewhere) {
  Begin();
  HighlightManager& marks = views.highlights;
  EXPECT_TRUE(marks.HasHighlight("summon"));  // a new player has a scroll
  EXPECT_TRUE(marks.HasHighlight("village"));
  marks.SetCurrentContext("village");
  EXPECT_FALSE(marks.HasHighlight("village"));

  EXPECT_FALSE(marks.HasHighlight("heroDismiss"));
  Give({.heroRewards = {*Hero("archer", 1)}});
  EXPECT_TRUE(marks.HasHighlight("heroDismiss"));
  marks.Acknowledge("heroDismissHighlight");
  EXPECT_FALSE(marks.HasHighlight("heroDismiss"));

  struct Guide final : Tutorials {
    bool TutorialIsActive() const override { return true; }
  } guide;
  EXPECT_FALSE(marks.HasHighlight("summon"));
}

TEST_F(BarsTest, SmallParts) {
  Begin();
  float y = 100;
  for (const char* part : {"shop_tabs", "shield_card", "video_button", "permanent_icon", "no_ads_icon", "sale_icon",
                           "refill_icon", "attention_mark"}) {
    engine.templates.Copy(*content.FindTemplate(part), Board()).Get<Widget>()->MoveTo({270, y});
    y += 90;
  }
  Play(0.1f);
  Shot("small_parts");
  EXPECT_TRUE(Part("video_button.loadingSpinner").IsActiveInTree()) << "there is no video yet";
  EXPECT_FALSE(Part("attention_mark.mark").IsActiveInTree()) << "nothing waits";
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
