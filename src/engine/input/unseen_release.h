#pragma once
// A mouse button that was held when the window was hidden or lost the focus may be let go where only another window
// hears of it. SDL then believes that it is still held, and does not report the next press. This class finds that
// press.
#include <cstdint>
#include <utility>

namespace morvane::engine {

class UnseenRelease {
 public:
  // The window goes while the button is held.
  void Expect() {
    if (state_ == State::None) state_ = State::Expected;
  }
  bool IsWatching() const { return state_ != State::None; }

  // Before the events of each frame: whether the desktop says that the button is down, and the mouse is over the
  // window. True when the player has just pressed it there.
  bool FindPress(bool isDown, bool isOverWindow) {
    // A release that SDL hears of is among the events of the frame in which the desktop first tells it.
    if (state_ == State::JustNow) state_ = State::Unseen;
    if (state_ == State::Expected && !isDown) state_ = State::JustNow;
    if (state_ != State::Unseen || !isDown || !isOverWindow) return false;
    state_ = State::None;
    return true;
  }

  // SDL reports a release. True when the press before it is still missing: the whole click fell between two frames.
  bool Hear() { return std::exchange(state_, State::None) == State::Unseen; }

 private:
  enum class State : uint8_t { None, Expected, JustNow, Unseen } state_ = State::None;
};

}  // namespace morvane::engine
