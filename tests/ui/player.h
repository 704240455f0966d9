#pragma once
// The game's interface without a display, and fingers to press it with.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

#include "engine/classes.h"
#include "engine/engine.h"
#include "engine/scene/part_names.h"
#include "engine/widgets/widget.h"
#include "foundation/base/event_bus.h"
#include "foundation/base/random.h"
#include "foundation/classes.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "foundation/time/timer.h"
#include "ui/classes.h"
#include "ui/screens/screen_controller.h"
#include "ui/user_interface.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace morvane::ui {

// A scene with all layers; the test adds files of its own and calls `Begin`.
struct PlayerTest : testing::Test {
  PlayerTest() {
    content.AddClasses(FoundationAssets());
    content.AddClasses(EngineAssets());
    content.AddClasses(UiAssets());
    engine.templates.AddClasses(EngineComponents());
    engine.templates.AddClasses(UiComponents());
    content.AddFolder("content");
  }
#ifdef __SANITIZE_ADDRESS__
  // The graphics driver leaks a little. The sanitizer only overlooks that while the driver is loaded, so it looks now.
  ~PlayerTest() override {
    __lsan_do_leak_check();
    __lsan_disable();
  }
#endif

  void Begin(const std::string& scene = "class: Canvas\nparts: [menu_layer, tutorial_layer, effect_layer]") {
    content.AddFile("scenes/stage.yaml", scene);
    content.Read();
    ui.emplace(engine, content, files, clock);
    engine.scenes.Load("stage");
    Play(0.05f);
  }

  // Time passes, frame by frame.
  void Play(float seconds) {
    for (float left = seconds; left > 0.001f; left -= 0.02f) {
      clock.Advance(0.02);
      engine.Frame(0.02f, false);
    }
  }

  SceneObject& Part(const std::string& name) {
    SceneObject* part = FindPart(engine.world.Root(), name);
    if (!part) throw std::logic_error("there is no " + name);
    return *part;
  }
  void Tap(const std::string& name, float seconds = 0.05f) {
    const glm::vec2 at = Part(name).Get<Widget>()->ScreenPosition();
    engine.input.Press(0, at);
    Play(seconds);
    engine.input.Lift(0, at);
    Play(0.04f);
  }
  void PressBack() {
    engine.input.PressKey(kEscapeKey);
    engine.input.ReleaseKey(kEscapeKey);
    Play(0.06f);
  }
  template <class Screen>
  TemplateRef<Screen> Which(const char* name) {
    return TemplateRef<Screen>(content.FindTemplate(name));
  }
  ScreenController& Menu() { return *ScreenController::MenuInstance(); }

  // With SHOTS=<folder>, tests leave pictures of what they see there.
  void Shot(const std::string& name) {
    if (const char* folder = std::getenv("SHOTS")) {
      SavePng(engine.TakePicture(), std::string(folder) + "/" + name + ".png");
    }
  }

  ManualClock clock;
  Timer timer{clock};
  Random random{1};
  GlobalEventBus bus;
  MemoryFiles files;
  LocalSettingsManager settings{files};
  AssetStore content;
  Engine engine{{.size = {540, 960}, .offScreen = true}, content};
  std::optional<UserInterface> ui;
};

}  // namespace morvane::ui
