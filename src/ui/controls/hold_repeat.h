#pragma once
// A button that is held goes on pressing: once after a first delay, then again and again, faster after a while.
#include <functional>

#include "foundation/storage/archive.h"

namespace morvane::ui {

class HoldRepeat {
 public:
  float initialTapDelay = 0.4f;
  float holdDelay = 0.1f;  // from one press to the next
  float fastTapDelay = 1.5f;
  float fastTapHoldDelay = 0.05f;  // the same, after that time

  void SetTapHoldDelay(float tapsPerSecond);  // twice as many after a while
  void SetFastTapHoldDelay(float tapsPerSecond);

  // True once the holding has made presses of its own: letting go adds none.
  bool IsRepeating() const { return state_ == State::Repeating; }

  // `press` may change everything; `isHeld` tells after each of them whether to go on.
  void Step(float seconds, const std::function<bool()>& isHeld, const std::function<void()>& press);

  void Serialize(Archive& ar);  // among the fields of the button

 private:
  enum class State { Idle, Waiting, Repeating };
  State state_ = State::Idle;
  float untilPress_ = 0;
  float untilFast_ = 0;
};

}  // namespace morvane::ui
