// How the parts of a screen share its room, and what a finger finds there.
#include "engine/widgets/widget.h"

#include <functional>

#include "engine/input/pointers.h"
#include "engine/scene/group.h"
#include "engine/scene/world.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/selectable.h"
#include "engine/widgets/slider.h"
#include "screen.h"

namespace morvane::engine {

// Builds small trees of widgets on a canvas of 540 by 960 and compares their areas with numbers
// worked out by hand. Build creates the tree and runs one Frame, which steps the world and lays
// the canvas out. The finger tests go on from there: they put presses, moves and lifts into Input,
// Pointers asks the canvas which part is hit, and the buttons, lists and sliders react. PrintTo
// lets a failed check show a Rect by its numbers.
void PrintTo(const Rect& r, std::ostream* to) {
  *to << "{" << r.x << ", " << r.y << ", " << r.width << ", " << r.height << "}";
}

namespace {

using Kind = Layout::Kind;
constexpr Layout::Length kFill{Layout::Length::Kind::Fill, 0};

struct WidgetTest : ScreenTest {
  // A size with x above 0 replaces the width and height of the layout by fixed points; left at
  // zero, the layout keeps its own.
  template <class T = Box>
  T& Add(Widget& parent, Layout layout = {}, glm::vec2 size = {0, 0}) {
    T& widget = parent.Object().AddChild("part").Add<T>();
    widget.layout = layout;
    if (size.x > 0) {
      widget.layout.width = {Layout::Length::Kind::Points, size.x};
      widget.layout.height = {Layout::Length::Kind::Points, size.y};
    }
    return widget;
  }
  Canvas& Build(const std::function<void(Canvas&)>& build) {
    SceneObject& object = world.Create(world.ActiveScene(), "screen", [&](SceneObject& o) { build(o.Add<Canvas>()); });
    // Frame lays out through this pointer, so it has to be set first. It is still unset, or old,
    // while `build` runs.
    canvas = object.Get<Canvas>();
    Frame();
    return *canvas;
  }
  // The layout comes after the step, so that it takes in what components changed in the same
  // frame.
  void Frame(float seconds = 0.02f) {
    world.Step(seconds);
    canvas->LayOut({540, 960});
    world.EndFrame();
  }

  World world;
  Canvas* canvas = nullptr;
};

// Of 540 the padding takes 40, the fixed parts 150 and three gaps 30, which leaves 320 to be
// shared 1 to 2. The first that grows starts at 20 + 100 + 10 = 130.
TEST_F(WidgetTest, ARowSharesWhatIsLeftAmongThoseThatGrow) {
  Widget *fixed, *one, *two, *last;
  Build([&](Canvas& screen) {
    Widget& row =
        Add(screen, {.kind = Kind::Row, .gap = 10, .pad = {20, 5}, .height = {Layout::Length::Kind::Points, 60}});
    fixed = &Add(row, {}, {100, 30});
    one = &Add(row, {.grow = 1});
    two = &Add(row, {.grow = 2});
    Add(row);  // nothing in it: no room, no gap
    last = &Add(row, {}, {50, 50});
  });
  EXPECT_EQ(fixed->Area(), (Rect{20, 465, 100, 30})) << "in the middle of the row's height";
  EXPECT_EQ(one->Area().x, 130);
  EXPECT_FLOAT_EQ(one->Area().width, 320 / 3.f);
  EXPECT_FLOAT_EQ(two->Area().width, 640 / 3.f);
  EXPECT_EQ(last->Area(), (Rect{470, 455, 50, 50}));
}

// The box is 200 + 2 * 16 = 232 wide and 16 + 40 + 8 + 30 + 16 = 110 high. In `at`, -1 is the left
// or top edge, 0 the middle and 1 the right or bottom one, and the margin keeps the box off that
// edge: 960 - 20 - 110 = 830.
TEST_F(WidgetTest, ABoxIsAsLargeAsWhatItHolds) {
  Widget *box, *top, *bottom, *corner;
  Build([&](Canvas& screen) {
    box = &Add(screen, {.kind = Kind::Column, .gap = 8, .pad = {16, 16}, .at = {true, {0, 1}}, .margin = {0, 20}});
    top = &Add(*box, {}, {200, 40});
    bottom = &Add(*box, {.height = {Layout::Length::Kind::Points, 30}});
    corner = &Add(*box, {.at = {true, {1, -1}}, .margin = {4, 6}}, {48, 48});  // does not count
  });
  EXPECT_EQ(box->Area(), (Rect{154, 830, 232, 110}));
  EXPECT_EQ(top->Area(), (Rect{170, 846, 200, 40}));
  EXPECT_EQ(bottom->Area(), (Rect{170, 894, 200, 30})) << "as wide as the column";
  EXPECT_EQ(corner->Area(), (Rect{334, 836, 48, 48}));
}

// The button keeps its 200 and the gap its 10, so the text gets 540 - 210 = 330 and wraps. The row
// then grows as high as the wrapped text.
TEST_F(WidgetTest, TextsGiveWayInANarrowRow) {
  Label* text;
  Widget *row, *button;
  Build([&](Canvas& screen) {
    Widget& column = Add(screen, {.kind = Kind::Column});
    row = &Add(column, {.kind = Kind::Row, .gap = 10});
    text = &Add<Label>(*row);
    text->SetText(
        "A long text that has to wrap because a button stands beside it, however much it would like to go on");
    button = &Add(*row, {}, {200, 48});
  });
  EXPECT_FLOAT_EQ(text->Area().width, 330);
  EXPECT_FLOAT_EQ(button->Area().x, 340);
  EXPECT_GT(text->Area().height, 60);
  EXPECT_EQ(row->Area().height, text->Area().height);
}

// Its letters get smaller there, and pictures keep their size.
TEST_F(WidgetTest, AWordThatIsTooLongStaysInItsRow) {
  // The margins leave the row 160 - 20 = 140, and the picture and the gap take 40 of it.
  Label* text;
  Widget* picture;
  Build([&](Canvas& screen) {
    Widget& button = Add(screen, {}, {160, 48});
    Widget& row = Add(button, {.kind = Kind::Row, .gap = 10, .at = {true, {0, 0}}, .margin = {10, 0}});
    picture = &Add(row, {}, {30, 30});
    text = &Add<Label>(row);
    text->SetText("Weiterspielenlassen");
  });
  EXPECT_EQ(picture->Area().width, 30);
  EXPECT_FLOAT_EQ(text->Area().width, 100);
}

// Two gaps of 15 leave 510, so a cell is 170 wide and a card of 100 starts 35 into it. The card of
// 80 sets the height of the first line, and the second starts at 80 + 15 = 95.
TEST_F(WidgetTest, GridsFillTheirLines) {
  std::vector<Widget*> cards;
  Build([&](Canvas& screen) {
    Widget& grid = Add(screen, {.kind = Kind::Grid, .columns = 3, .gap = 15});
    for (int i = 0; i < 5; ++i) cards.push_back(&Add(grid, {}, {100, i == 1 ? 80.f : 60.f}));
    cards[2]->layout.height.kind = Layout::Length::Kind::Fill;
  });
  EXPECT_EQ(cards[0]->Area(), (Rect{35, 0, 100, 60})) << "in the middle of its cell";
  EXPECT_EQ(cards[2]->Area(), (Rect{405, 0, 100, 80})) << "as high as its line";
  EXPECT_EQ(cards[3]->Area(), (Rect{35, 95, 100, 60})) << "below the highest of the first line";
}

// The margin leaves 900 of the height, while the rows alone need 30 * 90 + 29 * 10 = 2990. Only
// the list gives way: 900 - 10 - 56 = 834.
TEST_F(WidgetTest, AListGivesWayWhenABoxIsTooHigh) {
  Widget *box, *list, *button, *lastRow;
  Build([&](Canvas& screen) {
    box = &Add(screen, {.kind = Kind::Column, .gap = 10, .at = {true, {0, 0}}, .margin = {0, 30}});
    list = &Add(*box, {.kind = Kind::Scroll, .gap = 10});
    for (int i = 0; i < 30; ++i) lastRow = &Add(*list, {}, {400, 90});
    button = &Add(*box, {}, {400, 56});
  });
  EXPECT_EQ(box->Area(), (Rect{70, 30, 400, 900}));
  EXPECT_EQ(list->Area(), (Rect{70, 30, 400, 834}));
  EXPECT_EQ(button->Area().Bottom(), 930);

  ScrollView& view = *list->Object().Get<ScrollView>();
  // Far beyond the end on purpose: the position is held to the last row, and the areas show it
  // after the next Frame.
  view.ScrollTo(1e9f);
  Frame();
  EXPECT_EQ(lastRow->Area().Bottom(), list->Area().Bottom());
  view.Center(*lastRow);  // as far as it goes
  Frame();
  EXPECT_EQ(lastRow->Area().Bottom(), list->Area().Bottom());
}

// The bar starts at (540 - 300) / 2 = 120, and a quarter of 300 is 75.
TEST_F(WidgetTest, BarsAreFilledFromTheLeft) {
  Widget* fill;
  Build([&](Canvas& screen) {
    Widget& bar = Add(screen, {}, {300, 16});
    fill = &Add(bar);
    fill->filled = 0.25f;
  });
  EXPECT_EQ(fill->Area(), (Rect{120, 472, 75, 16}));
}

// ---- fingers

struct FingerTest : WidgetTest {
  void Press(glm::vec2 at) {
    input.Press(0, at);
    Step();
  }
  void Move(glm::vec2 to) {
    input.Move(0, to);
    Step();
  }
  void Lift(glm::vec2 at) {
    input.Lift(0, at);
    Step();
  }
  void Tap(glm::vec2 at) {
    Frame(0.4f);  // or it is the second click of a double click
    Press(at);
    Lift(at);
  }
  // Pointers are sent before the Frame, so a finger hits what the previous layout put there. The
  // first press therefore needs the Frame that Build has run.
  void Step() {
    input.BeginFrame();
    pointers.Send(input, world.time.realNow);
    Frame();
  }
  Input input;
  // Looks at canvas only when a finger is sent, so it may be made before Build has set it.
  Pointers pointers{[this](glm::vec2 at) {
    Widget* widget = canvas->At(at, renderer.Scale());
    return widget ? &widget->Object() : nullptr;
  }};
};

struct Button : Selectable {
  std::string log;
  void OnClicked() override { log += "click "; }
  void OnStateChanged(State state) override {
    log += state == State::Normal ? "normal " : state == State::Pressed ? "pressed " : "disabled ";
  }
  // Empties the log as it returns it, so that a check sees only what came since the one before.
  std::string TakeLog() { return std::exchange(log, {}); }
};

TEST_F(FingerTest, AButtonShowsTheFingerAndClicks) {
  Button* button;
  Build([&](Canvas& screen) { button = &Add<Button>(screen, {.at = {true, {-1, -1}}}, {100, 100}); });
  Press({50, 50});
  EXPECT_TRUE(button->IsHeld());
  // Leaving the button sets it back to normal at once, and the lift outside then makes no click.
  Move({300, 50});
  EXPECT_FALSE(button->IsHeld());
  Lift({300, 50});
  EXPECT_EQ(button->TakeLog(), "pressed normal ") << "lifted beside it";
  Tap({50, 50});
  EXPECT_EQ(button->TakeLog(), "pressed normal click ");

  button->interactable = false;
  Tap({50, 50});
  EXPECT_EQ(button->TakeLog(), "disabled ");
  button->interactable = true;
  // Both changes come before the next frame, so the button does not report "normal" in between and
  // the log stays empty.
  button->SetEnabled(false);
  Tap({50, 50});
  EXPECT_EQ(button->TakeLog(), "");
}

TEST_F(FingerTest, TheTopmostPartIsHitUnlessItsGroupLetsFingersThrough) {
  Button *below, *above;
  Group* group;
  Build([&](Canvas& screen) {
    below = &Add<Button>(screen);
    Widget& box = Add(screen);
    group = &box.Object().Add<Group>();
    above = &Add<Button>(box);
  });
  Tap({50, 50});
  EXPECT_EQ(above->TakeLog(), "pressed normal click ");
  // A group that is not interactable still catches the finger: the upper button turns disabled and
  // the lower one hears nothing. Only blocksTaps = false lets the tap through.
  group->interactable = false;
  Tap({50, 50});
  EXPECT_EQ(above->TakeLog(), "disabled ");
  EXPECT_EQ(below->TakeLog(), "");
  group->blocksTaps = false;
  Tap({50, 50});
  EXPECT_EQ(below->TakeLog(), "pressed normal click ");
  // Hits go by where a part is shown, its offset included, so the tap at x = 50 misses the upper
  // button although its group blocks again.
  above->Object().motion.offset = {200, 0};  // an animator has moved it away
  group->blocksTaps = true;
  Tap({50, 50});
  EXPECT_EQ(below->TakeLog(), "pressed normal click ");
}

TEST_F(FingerTest, AListFollowsTheFingerRollsOnAndSpringsBack) {
  Button* row;
  Widget* list;
  Build([&](Canvas& screen) {
    list = &Add(screen, {.kind = Kind::Scroll});
    // The rows are 2700 high in a view of 960, so there is room to roll on. Row 5 reaches from 450
    // to 540, where the finger comes down at 500.
    for (int i = 0; i < 30; ++i) {
      Button& button = Add<Button>(*list, {}, {540, 90});
      if (i == 5) row = &button;
    }
  });
  ScrollView& view = *list->Object().Get<ScrollView>();
  Press({270, 500});
  for (int y = 490; y >= 400; y -= 10) Move({270, static_cast<float>(y)});
  EXPECT_NEAR(view.Position(), 100, 0.01);
  Lift({270, 400});
  EXPECT_EQ(row->TakeLog(), "pressed normal ") << "the player meant the list";
  for (int i = 0; i < 100; ++i) Step();
  const float rolled = view.Position();
  EXPECT_GT(rolled, 150);
  Step();
  EXPECT_EQ(view.Position(), rolled) << "it comes to rest";

  Press({270, 100});
  for (int y = 200; y <= 900; y += 100) Move({270, static_cast<float>(y)});
  EXPECT_LT(view.Position(), 0) << "it can be pulled over its end";
  Move({270, 900});
  Lift({270, 900});
  for (int i = 0; i < 100; ++i) Step();
  EXPECT_EQ(view.Position(), 0);
}

// The slider lies between x = 170 and 370, so 220 is (220 - 170) / 200 = 0.25. It keeps the finger
// that went down on it, even far outside, and its value stops at 1.
TEST_F(FingerTest, ASliderFollowsTheFinger) {
  Slider* slider;
  Build([&](Canvas& screen) { slider = &Add<Slider>(screen, {.at = {true, {0, -1}}}, {200, 48}); });
  float heard = -1;
  const Connection connection = slider->Changed.Connect([&](float value) { heard = value; });
  Press({220, 20});
  EXPECT_FLOAT_EQ(heard, 0.25f);
  Move({320, 20});
  Move({900, 300});
  EXPECT_FLOAT_EQ(slider->Value(), 1);
}

}  // namespace
}  // namespace morvane::engine
