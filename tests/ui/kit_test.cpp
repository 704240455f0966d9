// The parts that screens are put together from.
#include "player.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/effects/effect.h"
#include "ui/effects/effect_layer.h"
#include "ui/effects/reward_flight.h"
#include "ui/guidance/tutorial_screen.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/yes_no_message_box.h"

#ifdef __SANITIZE_ADDRESS__
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*, size_t),
                                                         void (*freed)(const volatile void*));
#endif

namespace morvane::ui {
namespace {

std::string Repeat(const std::string& line, int times) {
  std::string all;
  for (int i = 0; i < times; ++i) all += line;
  return all;
}

struct KitTest : PlayerTest {
  void Open(const std::string& file) {
    content.AddFile("ui/example.yaml", file);
    Begin();
    Menu().PushScreen(Which<IScreen>("kit_page"));
    Play(0.3f);
    ScreenController& layer = Which<TutorialScreen>("example") ? *ScreenController::TutorialInstance() : Menu();
    layer.PushScreen(Which<IScreen>("example"));
    Play(0.5f);
    for (const std::string& line : content.problems.Lines()) ADD_FAILURE() << line;
  }
};

TEST_F(KitTest, OnePageShowsThemAll) {
  Begin();
  Menu().PushScreen(Which<IScreen>("kit_page"));
  Play(0.5f);
  Part("kit_page.home").Get<StatefulButton>()->SetSelected(true);
  Part("kit_page.off").Get<StatefulButton>()->SetState(false);
  Play(0.3f);
  for (const std::string& line : content.problems.Lines()) ADD_FAILURE() << line;
  Shot("kit_page");
  const glm::vec2 at = Part("kit_page.upgradeButton").Get<Widget>()->ScreenPosition();
  engine.input.Press(0, at);
  Play(0.12f);
  Shot("kit_page_pressed");
  engine.input.Lift(0, at);
  FXLayerManager::Instance()->PlayBezierFx(Which<BezierRewardFx>("reward_flight"), {270, 700}, {40, 130});
  Play(0.6f);
  Shot("reward_flight");
}

#ifdef __SANITIZE_ADDRESS__
static int allocations = 0;

TEST_F(KitTest, AQuietFrameAllocatesNothing) {
  content.AddFile("ui/counters.yaml", "base: page\ncontent:\n" +
                                          Repeat("- list_row: {picture: chest, title: Level 3, end: [value]}\n", 50));
  Begin();
  Menu().PushScreen(Which<IScreen>("counters"));
  Play(1);
  const auto counters = Menu().GetCurrentScreen()->Object().AllBelow<LocalizableText>();
  const auto frame = [&] {
    for (LocalizableText* counter : counters) counter->SetText(123456);
    engine.Frame(0.02f, false);
  };
  frame();
  frame();
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { ++allocations; },
                                            [](const volatile void*) {});
  allocations = 0;
  for (int i = 0; i < 20; ++i) frame();
  EXPECT_EQ(allocations, 0);
  counters.front()->SetText("a text that is new and longer than all others before it");
  EXPECT_GT(allocations, 0) << "nobody counts";
}
#endif

TEST_F(KitTest, WordsFromElsewhereStayAsTheyAre) {
  Open("base: popup\ncontent: [text: Hello]");
  LocalizableText& text = *Menu().GetCurrentScreen()->Object().AllBelow<LocalizableText>().front();
  text.SetWords("Gift: 5 gems | 2 scrolls");
  EXPECT_EQ(text.Text(), "Gift: 5 gems | 2 scrolls");
}

TEST_F(KitTest, Popup) {
  Open(R"(base: popup
headerText: This dungeon
content:
- text: Eight areas, one fountain and a rat who calls himself king.
- card:
  - row: [text: Fountain, space, value: "×2"]
  - row: [text: Wisps, space, value: "12"]
buttons:
- second_button: Later
- main_button: Attack)");
  Shot("popup");
}

TEST_F(KitTest, Sheet) {
  Open(R"(base: sheet
headerText: Cellar
tools: [icon_button: arrow_left, icon_button: arrow_right]
content:
- row: [text: "<sprite=cash> 320 a minute", space, text: every 4 s]
- card:
  - row: [value: Level 24, space, value: "×1.5"]
  - progress_bar: 0.4
- hold_button upgradeButton: {text: Upgrade, content: [value costText: "<sprite=cash> 320"]})");
  Shot("sheet");
}

TEST_F(KitTest, Question) {
  Open(R"(base: yes_no_box
headerText: Leave the dungeon?
messageText: Your wisps go on working while you are away.
okButton: Keep playing
cancelButton: Quit)");
  Shot("yes_no_box");
}

TEST_F(KitTest, Guide) {
  content.AddFile(
      "ui/example.yaml",
      "base: tutorial_panel\ntutorialText: Welcome to the Lantern Cellar! Tap the rats and see what they guard.");
  Begin();
  Menu().PushScreen(Which<IScreen>("kit_page"));
  Play(0.3f);
  ScreenController::TutorialInstance()->PushScreen(Which<IScreen>("example"));
  ui->tutorialElements.HighlightUI("kit_page.ask");
  Play(3);
  for (const std::string& line : content.problems.Lines()) ADD_FAILURE() << line;
  Shot("tutorial_panel");
}

TEST_F(KitTest, Notices) {
  Open("base: popup\nheaderText: Behind");
  Play(1);
  FXLayerManager::Instance()->ShowPopup("Not enough cash", "The fountain has not earned it yet.");
  Play(0.5f);
  Shot("notice");
  Play(2);
  FXLayerManager::Instance()->PlayFx(Which<FullScreenTextFx>("banner")).SetText("Level 25!", "");
  Play(0.5f);
  Shot("banner");
  LoadingScreenContext::TriggerLoading();
  Play(0.1f);
  Shot("loading_falls");
  Play(0.5f);
  Shot("loading");
}

}  // namespace
}  // namespace morvane::ui
