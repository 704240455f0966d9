#pragma once
// The whole game off screen, sixty frames a second, for whoever measures it.
#include <memory>

#include "app/game.h"
#include "foundation/base/log.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"

namespace morvane::app {

struct MeasuredGame {
  explicit MeasuredGame(std::unique_ptr<Files> where = std::make_unique<MemoryFiles>()) : files(std::move(where)) {
    Start();
  }
  ~MeasuredGame() { SetLogSink(log); }

  // Also once more, with what was stored.
  void Start(bool draws = false) {
    game.emplace(clock, *files, secrets, Game::Settings{.offScreen = true});
    while (!game->HasStarted()) Frame(draws);
  }
  void Frame(bool draws = false) {
    clock.Advance(1 / 60.);
    game->engine.Frame(1 / 60.f, draws);
    if (draws) game->engine.renderer.Read();  // the driver draws only what somebody looks at
  }
  void Play(int frames) {
    for (; frames > 0; --frames) Frame();
  }
  void Apply(Transaction transaction) {
    if (!game->database.ApplyTransaction(std::move(transaction))) throw std::logic_error("refused");
  }

  LogSink log = SetLogSink([](LogSeverity, std::string_view) {});
  ManualClock clock;
  std::unique_ptr<Files> files;
  SecretStore secrets;
  std::optional<Game> game;
};

}  // namespace morvane::app
