#pragma once
// To paint all pictures of a new scene takes many times as long as a frame. While one of these exists, each frame
// paints only for a moment and leaves out what is not painted yet: for a scene behind a curtain.
//
//   PaintingInTurns painting;
//   do co_await NextFrame(); while (!painting.IsDone());
#include <chrono>
#include <optional>
#include <utility>

#include "foundation/base/one.h"

namespace morvane::engine {

class PaintingInTurns : public One<PaintingInTurns> {
 public:
  // Once in each frame: whether the last one left nothing out, or it has taken too long.
  bool IsDone() {
    turnEnds_.reset();
    const bool hasLeftOut = std::exchange(hasLeftOut_, false);
    ++frames_;  // when it is first asked, nothing may have been drawn yet
    return frames_ > 1 && (!hasLeftOut || frames_ > kMostFrames);
  }

  // For whoever paints. The first picture of a frame always may.
  bool MayPaint() {
    const auto now = std::chrono::steady_clock::now();
    if (!turnEnds_) turnEnds_ = now + kTurn;
    hasLeftOut_ |= now > *turnEnds_;
    return !hasLeftOut_;
  }

 private:
  static constexpr std::chrono::milliseconds kTurn{8};
  static constexpr int kMostFrames = 120;
  int frames_ = 0;
  std::optional<std::chrono::steady_clock::time_point> turnEnds_;
  bool hasLeftOut_ = false;
};

}  // namespace morvane::engine
