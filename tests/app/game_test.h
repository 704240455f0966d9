#pragma once
// The whole game off screen, on files that a test can damage.
#include <gtest/gtest.h>

#include "app/game.h"
#include "engine/scene/part_names.h"
#include "engine/widgets/widget.h"
#include "foundation/base/log.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"

namespace morvane::app {

// The driver leaks a little. The sanitizer only overlooks that while it is loaded, so it stays until the process ends.
inline void KeepGraphicsDriver() {
  [[maybe_unused]] static const Renderer& forEver = *new Renderer({.offScreen = true});
}

struct GameTest : testing::Test {
  GameTest() {
    KeepGraphicsDriver();
    Logger::SetMaxLogSeverity(LogSeverity::Warning);  // a mistake would drown in the rest
  }

  void Start() { game.emplace(clock, files, secrets, settings); }
  void Close() {
    game->engine.SetPaused(true);
    game.reset();
  }
  void Play(float seconds) {
    for (float left = seconds; left > 0; left -= 0.05f) {
      clock.Advance(0.05);
      game->engine.Frame(0.05f, false);
    }
  }
  bool IsShown(const char* name) const {
    const SceneObject* part = FindPart(game->engine.world.Root(), name);
    return part && part->IsActiveInTree();
  }
  void Tap(const char* name) {
    const SceneObject* part = FindPart(game->engine.world.Root(), name);
    ASSERT_TRUE(part) << name;
    const glm::vec2 at = part->Get<Widget>()->ScreenPosition();
    game->engine.input.Press(0, at);
    game->engine.input.Lift(0, at);
    Play(0.1f);
  }

  ManualClock clock;
  MemoryFiles files;
  SecretStore secrets;
  Game::Settings settings{.offScreen = true};
  std::optional<Game> game;
};

}  // namespace morvane::app
