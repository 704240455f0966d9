// Screens open, cover each other and close, whatever the player taps meanwhile.
#include "ui/screens/screen.h"

#include "engine/widgets/canvas.h"
#include "player.h"
#include "ui/screens/back_button.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/navigation_events.h"
#include "ui/screens/passing_panel.h"
#include "ui/screens/yes_no_message_box.h"

namespace morvane::ui {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> happened;

struct DiaryConfig {
  std::string name;
  bool fails = false;
};
class DiaryScreen final : public CloseableScreen<DiaryConfig, int> {
 public:
  void Answer(int answer) { Close(answer); }

 private:
  void OnShow(bool firstTime) override {
    if (config.fails) throw std::runtime_error("no hero");
    happened.push_back(config.name + (firstTime ? " opens" : " is back"));
  }
  void OnHide(bool lastTime) override { happened.push_back(config.name + (lastTime ? " closes" : " is covered")); }
};

struct ScreenTest : PlayerTest {
  ScreenTest() {
    happened.clear();
    static const ComponentClass classes[] = {ComponentClassOf<DiaryScreen, IScreen>("DiaryScreen")};
    engine.templates.AddClasses(classes);
    for (const char* name : {"one", "two"}) {
      content.AddFile("ui/" + std::string(name) + ".yaml", "class: DiaryScreen\nbase: popup\nheaderText: Diary");
    }
    content.AddFile("ui/instant.yaml", "class: DiaryScreen\nparts: [text: at once]");
    Begin();
  }
  void Push(const char* which, const char* name, std::function<void(int)> closed = nullptr) {
    Menu().PushScreen(Which<DiaryScreen>(which), {.name = name}, std::move(closed));
  }
};

TEST_F(ScreenTest, RequestsWaitForTheFadesBeforeThem) {
  Push("one", "A");
  Push("two", "B");
  Menu().PopTopScreen([] { happened.push_back("done"); });  // the one that is on top now
  EXPECT_EQ(Menu().ScreenCount(), 1);
  EXPECT_THAT(happened, ElementsAre("A opens"));
  Play(1);
  EXPECT_THAT(happened, ElementsAre("A opens", "A is covered", "B opens", "A closes", "done"));
  EXPECT_EQ(Menu().GetCurrentScreenId(), "two");
}

TEST_F(ScreenTest, TheOneBelowComesBack) {
  Push("instant", "A");
  Push("one", "B");
  Play(0.5f);
  Menu().PopScreen(Which<DiaryScreen>("one"));
  Play(0.5f);
  EXPECT_THAT(happened, ElementsAre("A opens", "A is covered", "B opens", "B closes", "A is back"));
}

TEST_F(ScreenTest, OneOfAKindOpensForADoubleTap) {
  Push("one", "A");
  Push("one", "B");
  Play(0.5f);
  EXPECT_EQ(Menu().ScreenCount(), 1);
  Push("instant", "C");
  Push("one", "D");  // not on top
  Play(0.5f);
  EXPECT_EQ(Menu().ScreenCount(), 3);
  Menu().PopAllScreens();
  Play(1);
  EXPECT_EQ(Menu().ScreenCount(), 0);
}

TEST_F(ScreenTest, AFadeEndsWhateverHappensToItsScreen) {
  Push("one", "A");
  Menu().GetCurrentScreen()->Object().Destroy();
  Push("two", "B");
  Play(0.1f);
  EXPECT_EQ(Menu().GetCurrentScreenId(), "two");
  Menu().GetCurrentScreen()->Object().SetActive(false);
  Push("instant", "C");
  Play(0.1f);
  EXPECT_EQ(Menu().GetCurrentScreenId(), "instant");
}

TEST_F(ScreenTest, AScreenThatFailsIsNotThere) {
  Push("instant", "A");
  Menu().PushScreen(Which<DiaryScreen>("one"), {.name = "B", .fails = true});
  Push("two", "C");
  Play(0.5f);
  EXPECT_EQ(Menu().ScreenCount(), 2);
  EXPECT_THAT(happened, ElementsAre("A opens", "A is covered", "A is back", "A is covered", "C opens"));
}

TEST_F(ScreenTest, ItAnswersOnceAndThenGoes) {
  std::vector<int> answers;
  Push("one", "A", [&](int answer) {
    answers.push_back(answer);
    Push("two", "B");  // comes when A has gone
  });
  Play(0.5f);
  auto* screen = Menu().GetCurrentScreen()->Object().Get<DiaryScreen>();
  screen->Answer(7);
  screen->Answer(8);
  EXPECT_EQ(Menu().GetCurrentScreen(), screen);
  Play(0.5f);
  EXPECT_THAT(answers, ElementsAre(7));
  EXPECT_THAT(happened, ElementsAre("A opens", "A closes", "B opens"));
}

TEST_F(ScreenTest, ThreeWaysOutOfAPopup) {
  int closed = 0;
  for (const auto& leave : std::vector<std::function<void()>>{[&] { Tap("one.closeButton"); }, [&] { PressBack(); },
                                                              [&] {
                                                                engine.input.Press(0, {270, 100});  // beside the box
                                                                Play(0.04f);
                                                                engine.input.Lift(0, {270, 100});
                                                              }}) {
    Push("one", "A", [&](int) { ++closed; });
    Play(0.5f);
    leave();
    Play(0.5f);
    EXPECT_EQ(Menu().ScreenCount(), 0);
  }
  EXPECT_EQ(closed, 3);
}

TEST_F(ScreenTest, AQuestionIsAnsweredOnce) {
  std::vector<ScreenResult> answers;
  const auto ask = [&] {
    Menu().PushScreen(Which<YesNoMessageBox>("yes_no_box"), {.message = "Sure?"},
                      [&](ScreenResult answer) { answers.push_back(answer); });
    Play(0.5f);
  };
  ask();
  Tap("yes_no_box.okButton");
  Tap("yes_no_box.okButton");
  Play(0.5f);
  ask();
  Tap("yes_no_box.cancelButton");
  Play(0.5f);
  ask();
  PressBack();
  EXPECT_THAT(answers, ElementsAre(ScreenResult::Yes, ScreenResult::No, ScreenResult::Back));
}

TEST_F(ScreenTest, AHandThatBeginsToClickTooEarlyIsHeardSoon) {
  int answers = 0;
  Menu().PushScreen(Which<YesNoMessageBox>("yes_no_box"), {.message = "Try again?"},
                    [&](ScreenResult answer) { answers += answer == ScreenResult::Yes; });
  Play(0.2f);
  for (int i = 0; i < 2; ++i) {
    Tap("yes_no_box.okButton");
    Play(0.08f);
  }
  EXPECT_EQ(answers, 1);
}

TEST_F(ScreenTest, TheBackKeyGoesToTheNewestScreenOrElseToTheScene) {
  int heard = 0;
  const Connection first = ui->backButton.SetContextCallback([&] { ++heard; });
  const Connection second = ui->backButton.SetContextCallback([&] { ++heard; });
  Push("one", "A");
  Push("two", "B");
  Play(0.5f);
  PressBack();
  Play(0.5f);
  EXPECT_EQ(Menu().GetCurrentScreenId(), "one");
  ui->backButton.ignoreBackButtonOnScreen = true;
  PressBack();
  EXPECT_EQ(Menu().ScreenCount(), 1);
  EXPECT_EQ(heard, 2);

  LoadingScreenContext::TriggerLoading();
  PressBack();
  EXPECT_EQ(heard, 2);
}

TEST_F(ScreenTest, NobodyLeavesAScreenOnWhichAnotherIsStillToOpen) {
  Push("one", "A");
  Push("two", "B");  // waits for the fade of A, and may tell it the answer
  BackButtonStack::Instance()->Notify();
  Play(1);
  EXPECT_THAT(happened, ElementsAre("A opens", "A is covered", "B opens"));
  BackButtonStack::Instance()->Notify();
  Play(1);
  EXPECT_EQ(Menu().GetCurrentScreenId(), "one");
}

TEST_F(ScreenTest, WhatLiesAboveAllMenusHearsTheBackKeyFirst) {
  SceneObject& layer = engine.world.ActiveScene().AddChild("layer");
  layer.Add<Canvas>().order = 90;
  int answered = 0;
  Connection above = ui->backButton.AddCallbackAboveMenus(layer.AddChild("box"), [&] { ++answered; });
  Push("one", "A");  // by itself, behind the box
  Play(0.5f);
  PressBack();
  ui->backButton.ignoreBackButtonOnScreen = true;
  PressBack();
  ui->backButton.ignoreBackButtonOnScreen = false;
  Play(0.5f);
  EXPECT_EQ(answered, 2);
  EXPECT_EQ(Menu().ScreenCount(), 1);

  above.End();
  PressBack();
  Play(0.5f);
  EXPECT_EQ(Menu().ScreenCount(), 0);
}

TEST_F(ScreenTest, APassingPanelGoesBeforeTheScreenBelowIt) {
  Push("one", "A");
  Play(0.5f);
  SceneObject& counters = engine.world.ActiveScene().AddChild("counters");
  SceneObject& panel = counters.AddChild("panel");
  panel.Add<PassingPanel>();
  Play(0.04f);
  PressBack();
  EXPECT_FALSE(panel.IsActive());
  EXPECT_EQ(Menu().ScreenCount(), 1);

  panel.SetActive(true);
  Push("two", "B");
  Play(0.04f);
  EXPECT_FALSE(panel.IsActive()) << "it would stand over the new one";
  panel.SetActive(true);
  counters.SetActive(false);
  counters.SetActive(true);
  EXPECT_FALSE(panel.IsActive()) << "the player has been elsewhere";
  Play(0.5f);
  PressBack();
  Play(0.5f);
  EXPECT_EQ(Menu().GetCurrentScreenId(), "one");
}

TEST_F(ScreenTest, TheNavigationBarHidesUnderSheets) {
  std::vector<std::string> asked;
  const Connection hide = bus.Listen<HideNavigation>([&](const auto&) { asked.push_back("hide"); });
  const Connection show = bus.Listen<ShowNavigation>([&](const auto&) { asked.push_back("show"); });
  Menu().PushScreen(Which<IScreen>("sheet"));
  Push("one", "A");
  Play(1);
  Menu().PopTopScreen();
  Play(0.5f);
  EXPECT_THAT(asked, ElementsAre("hide", "show", "hide"));
}

TEST_F(ScreenTest, ItIsKnownHowLongTheyWereOpen) {
  std::vector<ScreenTimingEntry> timings;
  const Connection c = ui->screenEvents.ScreenTiming.Connect([&](const auto& timing) { timings.push_back(timing); });
  Push("instant", "A");
  Play(3);
  EXPECT_THAT(timings, IsEmpty());
  ASSERT_EQ(ui->screenEvents.GetAllScreenTimings().size(), 1u);
  Menu().PopTopScreen();
  ASSERT_EQ(timings.size(), 1u);
  EXPECT_EQ(timings[0].name, "instant");
  EXPECT_NEAR(timings[0].duration, 3, 0.05);
  EXPECT_THAT(ui->screenEvents.GetAllScreenTimings(), IsEmpty());

  Push("instant", "A");
  Play(1);
  engine.scenes.Load("stage");  // as when a battle begins on a page
  Play(1);
  EXPECT_EQ(timings.size(), 2u);
  EXPECT_THAT(ui->screenEvents.GetAllScreenTimings(), IsEmpty());
}

}  // namespace
}  // namespace morvane::ui
