// From fingers to what the interface hears of them.
#include "engine/input/pointers.h"

#include <gmock/gmock.h>

#include "engine/scene/world.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/selectable.h"
#include "foundation/base/log.h"

namespace morvane::engine {
namespace {

using Lines = std::vector<std::string>;
using testing::ElementsAre;

struct Button : Component, PointerListener {
  explicit Button(Lines& to) : lines(to) {}
  void Update() override { lines.push_back("update"); }
  void OnPointerEnter(const Pointer&) override { lines.push_back("enter"); }
  void OnPointerExit(const Pointer&) override { lines.push_back("exit"); }
  void OnPointerDown(const Pointer&) override { lines.push_back("down"); }
  void OnPointerUp(const Pointer&) override { lines.push_back("up"); }
  void OnPointedAt(bool is) override { lines.push_back(is ? "pointed at" : "left"); }
  void OnClick(const Pointer&) override {
    lines.push_back("click");
    if (onClick) onClick();
  }
  Lines& lines;
  std::function<void()> onClick;
};

struct List : Component, DragListener {
  explicit List(Lines& to) : lines(to) {}
  void OnDragStart(const Pointer&) override { lines.push_back("drag start"); }
  void OnDrag(const Pointer& p) override { lines.push_back("drag " + std::to_string(static_cast<int>(p.movement.y))); }
  void OnDragEnd(const Pointer&) override { lines.push_back("drag end"); }
  void OnWheel(float) override { lines.push_back("wheel"); }
  Lines& lines;
};

struct PointersTest : testing::Test {
  // The button covers x from 0 to 100 and stands in a list that reaches to 200.
  PointersTest()
      : list(world.ActiveScene().AddChild("list")),
        object(list.AddChild("button")),
        button(object.Add<Button>(lines)),
        pointers([this](glm::vec2 at) {
          return at.x < 100 && !object.IsGone() ? &object : at.x < 200 ? &list : nullptr;
        }) {
    Frame();
    lines.clear();
  }
  Lines Frame() {
    input.BeginFrame();
    pointers.Send(input, world.time.realNow);
    world.Step(0.1f);
    world.EndFrame();
    return std::exchange(lines, {});
  }

  Lines lines;
  World world;
  Input input;
  SceneObject& list;
  SceneObject& object;
  Button& button;
  Pointers pointers;
};

TEST_F(PointersTest, TheQuickestTapIsAClickBeforeAnyUpdate) {
  input.Press(1, {10, 10});
  input.Lift(1, {10, 10});
  input.Press(1, {10, 10});
  EXPECT_THAT(Frame(), ElementsAre("enter", "down", "update"));
  EXPECT_THAT(Frame(), ElementsAre("up", "click", "exit", "update"));
  EXPECT_THAT(Frame(), ElementsAre("enter", "down", "update"));
  EXPECT_TRUE(input.Touches()[0].isOverInterface);
}

// The window was hidden below the finger: nobody heard it lift.
TEST_F(PointersTest, AFingerThatIsGoneClicksNothing) {
  input.Press(1, {10, 10});
  Frame();
  input.LetGo();
  EXPECT_THAT(Frame(), ElementsAre("up", "exit", "update"));
  EXPECT_THAT(Frame(), ElementsAre("update"));
  EXPECT_TRUE(input.Touches().empty());
}

// The mouse may be far away by the end of the frame in which its button went down or up.
TEST_F(PointersTest, AClickStaysWhereItWas) {
  list.Add<List>(lines);
  input.Move(1, {10, 10});
  input.Press(1, {10, 10});
  input.Move(1, {12, 10});
  EXPECT_THAT(Frame(), ElementsAre("enter", "down", "update"));
  EXPECT_EQ(input.Touches()[0].position, glm::vec2(10, 10));
  input.Lift(1, {12, 10});
  input.Move(1, {300, 10});
  EXPECT_THAT(Frame(), ElementsAre("up", "click", "exit", "update"));
  input.Press(1, {150, 10});
  Frame();
  EXPECT_EQ(input.Touches()[0].position, glm::vec2(150, 10));
}

TEST_F(PointersTest, AFingerThatLeavesDoesNotClick) {
  input.Press(1, {10, 10});
  Frame();
  input.Move(1, {300, 10});
  EXPECT_THAT(Frame(), ElementsAre("exit", "update"));
  input.Lift(1, {300, 10});
  EXPECT_THAT(Frame(), ElementsAre("up", "update"));
}

TEST_F(PointersTest, DraggingTheListLetsGoOfTheButton) {
  list.Add<List>(lines);
  input.Press(1, {10, 10});
  Frame();
  input.Move(1, {10, 11});
  EXPECT_THAT(Frame(), ElementsAre("update"));
  input.Move(1, {10, 30});
  EXPECT_THAT(Frame(), ElementsAre("up", "drag start", "drag 19", "update"));
  input.Lift(1, {10, 30});
  EXPECT_THAT(Frame(), ElementsAre("drag end", "exit", "update"));
}

TEST_F(PointersTest, WhatIsDraggedItselfIsNotClicked) {
  object.Add<List>(lines);
  input.Press(1, {10, 10});
  Frame();
  input.Move(1, {60, 10});
  Frame();
  input.Lift(1, {60, 10});
  EXPECT_THAT(Frame(), ElementsAre("up", "drag end", "exit", "update"));
}

TEST_F(PointersTest, AButtonMayDestroyItselfOrFail) {
  button.onClick = [this] {
    object.Destroy();
    throw std::runtime_error("a click fails");
  };
  input.Press(1, {10, 10});
  Frame();
  input.Lift(1, {10, 10});
  std::string log;
  const LogSink before = SetLogSink([&log](LogSeverity, std::string_view line) { log += line; });
  EXPECT_THAT(Frame(), ElementsAre("up", "click"));
  SetLogSink(before);
  EXPECT_THAT(log, testing::HasSubstr("button: OnClick: a click fails"));
}

TEST_F(PointersTest, TheSecondClickOfADoubleClickPressesNothingNew) {
  SceneObject& layer = world.ActiveScene().AddChild("layer");
  layer.Add<Canvas>();
  SceneObject &page = layer.AddChild("page"), &box = layer.AddChild("box");
  SceneObject &buy = page.AddChild("buy"), &sell = page.AddChild("sell");
  for (SceneObject* each : {&buy, &sell, &box}) each->Add<Button>(lines);
  Frame();
  SceneObject* below = nullptr;
  pointers = Pointers([&below](glm::vec2) { return below; });

  SceneObject* const theWorld = nullptr;
  struct {
    const char* what;
    SceneObject *first, *second;
    int pause, aside;  // frames, pixels
    bool counts;
  } const cases[] = {
      {"the same button", &buy, &buy, 0, 0, true},
      {"another one that has moved there", &buy, &sell, 0, 0, true},
      {"a box that has opened", &buy, &box, 0, 0, false},
      {"what a box has covered", &box, &buy, 1, 5, false},
      {"the world below it", &box, theWorld, 0, 0, false},
      {"a box over the world", theWorld, &box, 0, 0, false},
      {"the world again", theWorld, theWorld, 0, 0, true},
      {"a box that was read", &buy, &box, 4, 0, true},
      {"a box, at another place", &buy, &box, 0, 60, true},
  };
  const auto click = [&](glm::vec2 at) {
    input.Press(0, at);
    Frame();
    input.Lift(0, at);
    return Frame();
  };
  for (const auto& [what, first, second, pause, aside, counts] : cases) {
    below = first;
    click({50, 50});
    below = second;
    for (int i = 0; i < pause; ++i) Frame();
    const Lines heard = click({50 + aside, 50});
    EXPECT_EQ(std::ranges::count(heard, "click"), second && counts) << what;
    EXPECT_EQ(input.Touches()[0].isStray, !counts) << what;
    for (int i = 0; i < 4; ++i) Frame();
  }
}

TEST_F(PointersTest, AHandThatClicksOnAndOnNeedsAMomentToSeeWhatHasOpened) {
  SceneObject& layer = world.ActiveScene().AddChild("layer");
  layer.Add<Canvas>();
  SceneObject &page = layer.AddChild("page"), &box = layer.AddChild("box");
  for (SceneObject* each : {&page, &box}) each->Add<Button>(lines);
  Frame();
  SceneObject* below = &page;
  pointers = Pointers([&below](glm::vec2) { return below; });
  glm::vec2 at{50, 50};
  const auto clicks = [&](int count) {
    Lines heard;
    for (; count > 0; --count) {
      input.Press(0, at);
      Frame();
      input.Lift(0, at);
      std::ranges::copy(Frame(), std::back_inserter(heard));
    }
    return std::ranges::count(heard, "click");
  };
  EXPECT_EQ(clicks(1), 1);
  below = &box;
  EXPECT_EQ(clicks(4), 0);
  EXPECT_EQ(clicks(2), 1) << "after a second he means it";
  for (int i = 0; i < 4; ++i) Frame();

  // Behind the curtain he still means what he has just clicked, even with a hand that drifts or is slow. Elsewhere he
  // waits for what comes.
  SceneObject& curtain = layer.AddChild("curtain");
  curtain.Add<Selectable>().interactable = false;
  struct {
    float drift;
    int pause, counts;
  } const cases[] = {{0, 0, 0}, {90, 0, 0}, {0, 4, 0}, {0, 7, 1}, {200, 0, 1}};
  for (const auto& c : cases) {
    below = &page;
    at.x = 50;
    EXPECT_EQ(clicks(1), 1);
    below = &curtain;
    at.x += c.drift;
    EXPECT_EQ(clicks(2), 0);
    for (int i = 0; i < c.pause; ++i) Frame();
    below = &box;
    EXPECT_EQ(clicks(1), c.counts) << c.drift << " " << c.pause;
    for (int i = 0; i < 7; ++i) Frame();
  }

  // When a page closes, the one below it loses clicks only for a third of a second.
  below = &page;
  EXPECT_EQ(clicks(1), 1);
  page.Destroy();
  below = &box;
  EXPECT_EQ(clicks(3), 1);
  for (int i = 0; i < 4; ++i) Frame();

  // Someone who closes page after page does not mean the world below them: it loses all clicks for a second.
  EXPECT_EQ(clicks(1), 1);
  box.Destroy();
  below = nullptr;
  int taps = 0;
  for (int i = 0; i < 4; ++i) {
    clicks(1);
    taps += !input.Touches()[0].isStray;
  }
  EXPECT_EQ(taps, 0);
}

TEST_F(PointersTest, TheMouseRestsOnOneThingAtATime) {
  pointers.PointAt(&object);
  pointers.PointAt(&object);
  EXPECT_THAT(Frame(), ElementsAre("pointed at", "update"));
  pointers.PointAt(&list);
  EXPECT_THAT(Frame(), ElementsAre("left", "update"));
  pointers.PointAt(&object);
  object.Destroy();
  pointers.PointAt(nullptr);
  EXPECT_THAT(Frame(), ElementsAre("pointed at"));
}

TEST_F(PointersTest, TheWheelScrollsOrPinches) {
  list.Add<List>(lines);
  input.TurnWheel({150, 10}, 1);
  EXPECT_THAT(Frame(), ElementsAre("wheel", "update"));
  EXPECT_EQ(input.WheelPinch(), 1);
  input.TurnWheel({300, 10}, 1);
  EXPECT_THAT(Frame(), ElementsAre("update"));
  EXPECT_LT(input.WheelPinch(), 1);
}

TEST_F(PointersTest, TheWheelGoesThroughLabelsOverTheWorldOnly) {
  Canvas& layer = list.Add<Canvas>();
  for (const int order : {0, 10}) {
    layer.order = order;
    input.TurnWheel({10, 10}, 1);
    Frame();
    EXPECT_EQ(input.WheelPinch() < 1, order == 0);
  }
}

}  // namespace
}  // namespace morvane::engine
