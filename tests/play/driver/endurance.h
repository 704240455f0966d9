#pragma once
// What piles up in a game that runs on and on: objects of the scene, memory, files, lines of the log.
//
//   Endurance endurance(game, files);
//   ...                     // `Look()` now and then, and `Rest()` after each tenth of the time
//   endurance.Complaint()   // empty when nothing has piled up
#include <array>
#include <string>
#include <vector>

#include "app/game.h"
#include "foundation/base/log.h"
#include "foundation/storage/memory_files.h"

namespace morvane::app {

class Endurance {
 public:
  Endurance(const Game& game, const MemoryFiles& files);
  ~Endurance() { SetLogSink(log_); }

  void Look();
  // All of it rises and falls. The least that was seen since the last rest counts: that never went away.
  void Rest();
  std::string Complaint() const;

 private:
  static constexpr int kKinds = 4;
  using Loads = std::array<double, kKinds>;
  static constexpr Loads kNothingSeen = {INFINITY, INFINITY, INFINITY, 0};

  const Game& game_;
  const MemoryFiles& files_;
  LogSink log_;  // that was there before
  Loads now_ = kNothingSeen;
  std::vector<Loads> rests_;
};

}  // namespace morvane::app
