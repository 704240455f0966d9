// The whole engine without a window: from a finger on the screen to the picture.
#include "engine/engine.h"

#include <SDL.h>
#include <dlfcn.h>
#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/classes.h"
#include "engine/scene/part_names.h"
#include "engine/widgets/label.h"
#include "engine/widgets/selectable.h"
#include "foundation/time/manual_clock.h"
#include "screen.h"

#ifdef __SANITIZE_ADDRESS__
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*, size_t),
                                                         void (*freed)(const volatile void*));
#endif

// Takes the place of SDL's own function, and makes each picture wait for the display.
static uint32_t millisecondsUntilShown = 0;
extern "C" void SDL_RenderPresent(SDL_Renderer* renderer) {
  static const auto present = reinterpret_cast<void (*)(SDL_Renderer*)>(dlsym(RTLD_NEXT, "SDL_RenderPresent"));
  present(renderer);
  SDL_Delay(millisecondsUntilShown);
}

namespace morvane::engine {
namespace {

struct Door final : Selectable {
  void OnClicked() override { Scenes::Instance()->Load("cellar"); }
};

struct EngineTest : testing::Test {
  EngineTest() {
    static const ComponentClass classes[] = {ComponentClassOf<Door, Selectable, Image, Widget>("Door")};
    content.AddClasses(EngineAssets());
    engine.templates.AddClasses(EngineComponents());
    engine.templates.AddClasses(classes);
    content.AddFile("ui/colors.yaml", "class: Colors\ngain: ff0000");
    content.AddFile("scenes/hall.yaml", R"(class: Canvas
parts:
- Door door: {color: gain, at: bottom right, size: [100, 50]})");
    content.AddFile("scenes/cellar.yaml", "class: Canvas");
    content.Read();
    engine.templates.Check(engine.world);
    EXPECT_THAT(content.problems.Lines(), testing::IsEmpty());
    engine.scenes.Load("hall");
    engine.Frame(0.1f);
  }

  AssetStore content;
  Engine engine{{.size = {270, 480}, .offScreen = true}, content};
  LeakCheck leakCheck;
};

TEST_F(EngineTest, ATapOpensTheNextScene) {
  engine.Frame(0.1f, false);
  const Pixels before = engine.TakePicture();
  EXPECT_EQ(before.At(265, 475), 0xffff0000);
  EXPECT_EQ(before.At(215, 475), kNight);

  const glm::vec2 door = FindPart(engine.world.Root(), "hall.door")->Get<Widget>()->ScreenPosition();
  engine.input.Press(0, door);
  engine.input.Lift(0, door);
  engine.Frame(0.1f);
  EXPECT_EQ(engine.world.ActiveScene().name, "hall");
  engine.Frame(0.1f);
  EXPECT_EQ(engine.world.ActiveScene().name, "cellar");
  EXPECT_EQ(engine.display.At(door), nullptr) << "it has gone with its scene";
  EXPECT_EQ(engine.TakePicture().At(265, 475), kNight);
}

TEST_F(EngineTest, AStallCountsForAThirdOfASecond) {
  const double before = engine.world.time.now;
  engine.Frame(60);
  EXPECT_NEAR(engine.world.time.now - before, 1 / 3., 1e-6);
}

// As from a window that is out of sight.
TEST_F(EngineTest, ADisplayThatTakesFewPicturesStopsNoTimeAndIsNoWork) {
  struct Visitor final : Component {
    double until = 0;
    void Update() override {
      if (Clock::Instance()->SteadySeconds() > until) Engine::Instance()->Close();
    }
  };
  SystemClock clock;
  const double before = engine.world.time.now, begun = clock.SteadySeconds();
  engine.world.ActiveScene().Add<Visitor>().until = begun + 2;
  millisecondsUntilShown = 900;
  engine.Run(clock);
  millisecondsUntilShown = 0;
  const double passed = clock.SteadySeconds() - begun, lastPicture = 0.9;
  EXPECT_NEAR(engine.world.time.now - before, passed - lastPicture, 0.4);
  EXPECT_LT(engine.workload, 1);
}

// Closes the game when its scene ends.
struct Closer final : Component {
  void OnDestroy() override { Engine::Instance()->Close(); }
};

TEST_F(EngineTest, RunsUntilItIsClosedAndPausesFirst) {
  std::vector<bool> notices;
  const Connection listening = engine.Paused.Connect([&](bool paused) {
    notices.push_back(paused);
    throw std::runtime_error("a listener fails");
  });
  engine.world.ActiveScene().Add<Closer>();
  SDL_Event tap = {.type = SDL_MOUSEBUTTONDOWN};  // on the door
  tap.button.button = SDL_BUTTON_LEFT;
  tap.button.x = 260;
  tap.button.y = 470;
  SDL_PushEvent(&tap);
  tap.type = SDL_MOUSEBUTTONUP;
  SDL_PushEvent(&tap);
  engine.Run(SystemClock());
  EXPECT_EQ(engine.world.ActiveScene().name, "cellar");
  EXPECT_THAT(notices, testing::ElementsAre(true));
}

TEST_F(EngineTest, TellsOfASleepWhenItWakes) {
  struct Sleeper final : Component {
    void Update() override { static_cast<ManualClock*>(Clock::Instance())->Advance(7200); }
  };
  ManualClock clock;
  std::vector<std::pair<bool, double>> notices;
  const Connection listening = engine.Paused.Connect([&](bool paused) {
    notices.emplace_back(paused, engine.PausedSince());
    engine.Close();
  });
  engine.world.ActiveScene().Add<Sleeper>();
  engine.Run(clock);
  EXPECT_EQ(notices, (decltype(notices){{true, 7200}, {false, 0}, {true, 0}}));
}

TEST_F(EngineTest, DrawsInAWindowWithoutHeight) {
  Picture curtain;
  curtain.path = "content/pictures/ui/stage_curtain.svg";
  engine.display.wings = &curtain;
  engine.renderer.Resize({600, 1});
  engine.Frame(0.1f);
  EXPECT_EQ(engine.renderer.Size().y, 1);
}

TEST_F(EngineTest, AFullScreenIsNotTheSizeOfItsWindow) {
  const glm::ivec2 window = engine.renderer.Place().size;
  SDL_Rect display{};
  SDL_GetDisplayBounds(0, &display);
  engine.renderer.Resize({display.w, display.h});
  engine.Frame(0.1f);
  EXPECT_TRUE(engine.renderer.Place().isMaximised);
  EXPECT_EQ(engine.renderer.Place().size, window);
}

#ifdef __SANITIZE_ADDRESS__
thread_local long allocations = 0;  // the drivers have threads of their own, which allocate when they like

TEST_F(EngineTest, AQuietFrameTakesNoMemory) {
  Animation moves;
  moves.states = {{.name = "idle", .loop = true}};
  moves.states[0].tracks = {{.property = AnimationTrack::Property::Y, .keys = {{0, {}}, {1, {1, 0, 0, 0}}}}};
  for (int i = 0; i < 100; ++i) {
    SceneObject& line = engine.world.ActiveScene().AddChild("line");
    line.Add<Label>().SetText("A line of text");
    line.Add<Animator>().SetAnimation(&moves);
  }
  const auto frames = [this](int count) {
    for (int i = 0; i < count; ++i) {
      engine.input.Move(0, {5 + i, 5});
      engine.Frame(0.1f, false);
    }
  };
  engine.input.Press(0, {5, 5});
  frames(10);
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { ++allocations; },
                                            [](const volatile void*) {});
  const long before = allocations;
  frames(30);
  EXPECT_EQ(allocations - before, 0);
}
#endif

}  // namespace
}  // namespace morvane::engine
