// Buttons: taps, holding, tutorials that want another one, and the words on them.
#include "ui/controls/button.h"

#include <glm/geometric.hpp>

#include "player.h"
#include "ui/camera/clickable_info.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/toggle.h"
#include "ui/guidance/tutorial_screen.h"

namespace morvane::ui {
namespace {

using testing::ElementsAre;

// ---- holding, as pure logic

struct HoldTest : testing::Test {
  void Hold(float seconds, float frame = 0.01f) {
    for (float left = seconds; left > frame / 2; left -= frame) {
      hold.Step(
          frame, [this] { return isHeld; }, [this] { ++presses; });
    }
  }
  HoldRepeat hold;
  bool isHeld = true;
  int presses = 0;
};

TEST_F(HoldTest, PressesFasterAfterAWhile) {
  hold.SetTapHoldDelay(10);
  EXPECT_FLOAT_EQ(hold.fastTapHoldDelay, 0.05f);
  Hold(0.35f);
  EXPECT_FALSE(hold.IsRepeating());
  Hold(0.1f);
  EXPECT_EQ(presses, 1);
  Hold(1);
  EXPECT_NEAR(presses, 11, 1);
  Hold(0.5f);
  Hold(1);
  EXPECT_NEAR(presses, 36, 2);
  isHeld = false;
  Hold(0.01f);
  EXPECT_FALSE(hold.IsRepeating());
}

TEST_F(HoldTest, RestsWhenAPressAsksForIt) {
  const auto press = [this] { hold.SetTapHoldDelay(++presses % 3 == 0 ? 0 : 10); };
  const auto holdOn = [&](int frames) {
    for (int i = 0; i < frames; ++i)
      hold.Step(
          0.5f, [this] { return isHeld; }, press);
  };
  holdOn(9);
  EXPECT_EQ(presses, 3);
  EXPECT_TRUE(hold.IsRepeating()) << "letting go must not press either";
  isHeld = false;
  holdOn(1);
  isHeld = true;
  holdOn(9);
  EXPECT_EQ(presses, 6);
}

TEST_F(HoldTest, ALongFrameDoesNotSpendEverything) {
  hold.holdDelay = hold.fastTapHoldDelay = 0;
  Hold(0.6f, 0.1f);
  presses = 0;
  hold.Step(
      60, [this] { return isHeld; }, [this] { ++presses; });
  EXPECT_NEAR(presses, 50, 2);
  presses = 0;
  hold.Step(
      60, [this] { return isHeld; }, [this] { isHeld = ++presses < 3; });
  EXPECT_EQ(presses, 3);
}

// ---- on a screen

struct ButtonTest : PlayerTest {
  ButtonTest() {
    content.AddFile("ui/shop.yaml", R"(base: popup
content:
- main_button buy: Buy
- hold_button more: More
- toggle music: Music
- text count: "Level ##1## of ##2##"
- second_button other: Other)");
    Begin();
    Menu().PushScreen(Which<IScreen>("shop"));
    Play(0.5f);
    for (const char* name : {"buy", "more", "other"}) {
      StatefulButton& button = Button(name);
      connections.push_back(button.Clicked.Connect([this, name] { clicks.push_back(name); }));
      connections.push_back(
          button.DisabledClicked.Connect([this, name] { clicks.push_back(std::string("no ") + name); }));
    }
  }
  StatefulButton& Button(const std::string& name) { return *Part("shop." + name).Get<StatefulButton>(); }

  std::vector<Connection> connections;
  std::vector<std::string> clicks;
};

TEST_F(ButtonTest, ADisabledOneStillAnswers) {
  Tap("shop.buy");
  Button("buy").SetState(false);
  Tap("shop.buy");  // the second click of a double click asks for no more
  EXPECT_THAT(clicks, ElementsAre("buy"));
  Play(0.5f);
  Tap("shop.buy");
  Button("buy").interactable = false;
  Tap("shop.buy");
  EXPECT_THAT(clicks, ElementsAre("buy", "no buy"));
}

TEST_F(ButtonTest, HoldingRepeatsAndLettingGoAddsNothing) {
  Tap("shop.more");
  EXPECT_THAT(clicks, ElementsAre("more"));
  clicks.clear();
  Tap("shop.more", 0.47f);
  EXPECT_EQ(clicks.size(), 1u);
  clicks.clear();
  Tap("shop.more", 1);
  EXPECT_NEAR(clicks.size(), 6, 1);

  const Connection runsOut = Button("more").Clicked.Connect([this] { Button("more").SetState(false); });
  clicks.clear();
  Play(0.5f);  // or this would be a second click
  const glm::vec2 at = Button("more").ScreenPosition();
  engine.input.Press(0, at);
  Play(1);
  engine.input.Lift(0, at);
  Play(0.1f);
  EXPECT_THAT(clicks, ElementsAre("more"));
}

TEST_F(ButtonTest, ASecondFingerPressesNothing) {
  engine.input.Press(1, {10, 10});
  Play(0.04f);
  Tap("shop.buy");
  EXPECT_THAT(clicks, ElementsAre());
}

TEST_F(ButtonTest, ADoubleClickDoesNotAnswerWhatItHasOpened) {
  content.AddFile("ui/question.yaml", "base: shop");  // its buttons lie on the same places
  content.Read();
  const Connection opens = Button("buy").Clicked.Connect([this] { Menu().PushScreen(Which<IScreen>("question")); });
  Tap("shop.buy");
  const Connection c =
      Part("question.buy").Get<StatefulButton>()->Clicked.Connect([this] { clicks.push_back("answer"); });
  Tap("question.buy");
  EXPECT_THAT(clicks, ElementsAre("buy"));
  Play(0.35f);
  Tap("question.buy");
  EXPECT_THAT(clicks, ElementsAre("buy", "answer"));

  // What costs something is not answered by a slow double click either.
  for (const auto& [pause, isAnswered] : {std::pair(0.4f, false), std::pair(0.7f, true)}) {
    Menu().PopTopScreen();
    Play(1);
    clicks.clear();
    Tap("shop.buy");
    StatefulButton& answer = *Part("question.buy").Get<StatefulButton>();
    answer.mustBeRead = true;
    const Connection answers = answer.Clicked.Connect([this] { clicks.push_back("answer"); });
    Play(pause);
    Tap("question.buy");
    EXPECT_EQ(std::ranges::count(clicks, "answer"), isAnswered) << pause;
  }
}

TEST_F(ButtonTest, ATutorialLetsOnlyItsButtonThrough) {
  std::vector<std::string> reported;
  const Connection c = ui->elements.ButtonClicked.Connect([&](const std::string& id) { reported.push_back(id); });
  ui->tutorialElements.BlockButtons();
  ui->tutorialElements.AllowButton("shop.buy");
  Tap("shop.other");
  Tap("shop.buy");
  Button("other").element.ignoreTutorial = true;
  Tap("shop.other");
  ui->tutorialElements.UnblockButtons();
  Tap("shop.more");
  EXPECT_THAT(clicks, ElementsAre("buy", "other", "more"));
  EXPECT_THAT(reported, ElementsAre("shop.buy", "shop.other", "shop.more"));
}

TEST_F(ButtonTest, TheSecondOfSeveralAlike) {
  content.AddFile("ui/offer.yaml", "base: row\nparts: [main_button buy: Buy]");
  content.AddFile("ui/offers.yaml", "base: popup\ncontent: [offer, offer, offer]");
  content.Read();
  Menu().PushScreen(Which<IScreen>("offers"));
  Play(0.5f);
  EXPECT_EQ(ui->elements.GetUIObjects("offers.buy").size(), 3u);
  ASSERT_EQ(ui->elements.GetUIObjects("offers.buy#2").size(), 1u);
  std::vector<std::string> reported;
  const Connection c = ui->elements.ButtonClicked.Connect([&](const std::string& id) { reported.push_back(id); });
  ui->tutorialElements.BlockButtons();
  ui->tutorialElements.AllowButton("offers.buy#2");
  Tap("offers.buy#1");
  Tap("offers.buy#2");
  EXPECT_THAT(reported, ElementsAre("offers.buy#2"));
}

TEST_F(ButtonTest, ElementsAreKnownAsLongAsTheyLive) {
  EXPECT_TRUE(ui->elements.IsRegistered("shop.buy"));
  Button("buy").element.OverrideInterfaceId("area_1");
  EXPECT_FALSE(ui->elements.IsRegistered("shop.buy"));
  EXPECT_TRUE(ui->elements.IsRegistered("area_1"));
  Menu().PopTopScreen();
  Play(0.5f);
  EXPECT_FALSE(ui->elements.IsRegistered("area_1"));
}

TEST_F(ButtonTest, AHighlightWaitsForItsButton) {
  ui->tutorialElements.HighlightUI("shop.later");
  Play(0.04f);
  EXPECT_EQ(FindPart(engine.world.Root(), "highlight_marker"), nullptr);
  Button("buy").element.OverrideInterfaceId("shop.later");
  Play(0.04f);
  EXPECT_TRUE(Button("buy").Area().Contains(Part("highlight_marker").Get<Widget>()->Area().Center()));
  ui->tutorialElements.QuickHighlight(1, "shop.more");
  Play(0.04f);
  EXPECT_NE(FindPart(engine.world.Root(), "highlight_marker#2"), nullptr);
  Play(1.1f);
  EXPECT_EQ(FindPart(engine.world.Root(), "highlight_marker#2"), nullptr);
  Menu().PopTopScreen();
  Play(0.5f);
  EXPECT_EQ(FindPart(engine.world.Root(), "highlight_marker"), nullptr);
}

TEST_F(ButtonTest, AToggleTellsOnlyOfThePlayer) {
  ToggleButton& music = *Part("shop.music").Get<ToggleButton>();
  std::vector<bool> told;
  const Connection c = music.Toggled.Connect([&](bool on) { told.push_back(on); });
  music.SetState(false);
  Tap("shop.music");
  Tap("shop.music");  // the second click of a double click takes nothing back
  EXPECT_THAT(told, ElementsAre(true));
  Play(0.5f);
  Tap("shop.music");
  EXPECT_THAT(told, ElementsAre(true, false));
}

TEST_F(ButtonTest, TextsKeepTheirValuesInEveryLanguage) {
  content.AddFile("texts/de/shop.yaml", "\"Level ##1## of ##2##\": \"Stufe ##1## von ##2##\"\nBuy: Kaufen");
  LanguageManager languages(files, content, "en");
  Menu().PopTopScreen();
  Play(0.5f);
  Menu().PushScreen(Which<IScreen>("shop"));
  Play(0.1f);
  LocalizableText& count = *Part("shop.count").Get<LocalizableText>();
  EXPECT_EQ(count.Text(), "Level  of ");
  count.SetText(3, 25);
  EXPECT_EQ(count.Text(), "Level 3 of 25");
  languages.SetLanguage(SupportedLanguages::DE);
  EXPECT_EQ(count.Text(), "Stufe 3 von 25");
  EXPECT_EQ(Button("buy").Text()->Text(), "Kaufen");
}

TEST_F(ButtonTest, NumbersGlide) {
  SceneObject& count = Part("shop.count");
  auto& number = count.Add<DoubleLocalizableText>();
  number.SetFormatting(false, false);
  number.SetValue(100, true);
  EXPECT_EQ(count.Get<LocalizableText>()->Text(), "Level 0 of ##2##");
  Play(0.1f);
  EXPECT_NE(count.Get<LocalizableText>()->Text(), "Level 0 of ##2##");
  Play(0.2f);
  EXPECT_EQ(count.Get<LocalizableText>()->Text(), "Level 100 of ##2##");
  number.SetValue(50, false);
  Play(0.1f);
  EXPECT_EQ(count.Get<LocalizableText>()->Text(), "Level 50 of ##2##");
}

// ---- the guide

TEST_F(ButtonTest, TheGuideWaitsForTheReader) {
  std::vector<std::string> reported;
  const Connection c = ui->elements.ButtonClicked.Connect([&](const std::string& id) { reported.push_back(id); });
  content.AddFile("ui/hello.yaml", "base: tutorial_panel\ntutorialText: Welcome to the Lantern Cellar! Tap the rats.");
  content.Read();
  ScreenController::TutorialInstance()->PushScreen(Which<TutorialScreen>("hello"));
  Play(0.5f);
  LocalizableText& text = *Part("hello.tutorialText").Get<LocalizableText>();
  EXPECT_GT(text.visibleLetters, 5);
  EXPECT_LT(text.visibleLetters, text.Letters());
  PressBack();  // shows all of it
  EXPECT_EQ(text.visibleLetters, -1);
  EXPECT_FALSE(Part("hello.arrow").IsActive());
  Play(1);
  EXPECT_TRUE(Part("hello.arrow").IsActive());
  EXPECT_THAT(reported, ElementsAre());
  PressBack();
  EXPECT_THAT(reported, ElementsAre("hello"));
  Tap("shop.buy");
  EXPECT_THAT(clicks, ElementsAre()) << "the guide lies over it";
}

TEST_F(ButtonTest, ADoubleClickClosesNothingThatTheGuideStillWrites) {
  std::vector<std::string> reported;
  const Connection c = ui->elements.ButtonClicked.Connect([&](const std::string& id) { reported.push_back(id); });
  content.AddFile("ui/tale.yaml", "base: tutorial_panel\ntutorialText: " + std::string(99, 'a'));
  content.Read();
  ScreenController::TutorialInstance()->PushScreen(Which<TutorialScreen>("tale"));
  Play(1.5f);
  PressBack();
  EXPECT_EQ(Part("tale.tutorialText").Get<LocalizableText>()->visibleLetters, -1);
  Play(0.1f);
  PressBack();
  EXPECT_THAT(reported, ElementsAre());
  Play(0.3f);
  PressBack();
  EXPECT_THAT(reported, ElementsAre("tale"));
}

}  // namespace
}  // namespace morvane::ui
