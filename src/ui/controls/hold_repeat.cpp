#include "ui/controls/hold_repeat.h"

#include <algorithm>

namespace morvane::ui {

static constexpr float kShortestDelay = 0.01f;
static constexpr float kLongestStep = 0.5f;  // after a long frame nobody wants hundreds of presses

// At 0 taps a second a held button presses nothing more. Once it has been let go, the next press counts again.
void HoldRepeat::SetTapHoldDelay(float tapsPerSecond) {
  holdDelay = std::max(1 / tapsPerSecond, kShortestDelay);
  SetFastTapHoldDelay(2 * tapsPerSecond);
}

void HoldRepeat::SetFastTapHoldDelay(float tapsPerSecond) {
  fastTapHoldDelay = std::max(1 / tapsPerSecond, kShortestDelay);
}

void HoldRepeat::Step(float seconds, const std::function<bool()>& isHeld, const std::function<void()>& press) {
  if (!isHeld()) {
    state_ = State::Idle;
    return;
  }
  seconds = std::min(seconds, kLongestStep);
  switch (state_) {
    case State::Idle:
      state_ = State::Waiting;
      untilPress_ = initialTapDelay;
      break;
    case State::Waiting:
      untilPress_ -= seconds;
      if (untilPress_ > 0) break;
      state_ = State::Repeating;
      untilFast_ = fastTapDelay;
      press();
      untilPress_ = holdDelay;  // which the press may have changed
      break;
    case State::Repeating:
      untilFast_ -= seconds;
      untilPress_ -= seconds;
      while (untilPress_ <= 0 && isHeld()) {
        press();
        untilPress_ += std::max(untilFast_ > 0 ? holdDelay : fastTapHoldDelay, kShortestDelay);
      }
      break;
  }
}

void HoldRepeat::Serialize(Archive& ar) {
  ar("initialTapDelay", initialTapDelay);
  ar("holdDelay", holdDelay);
  ar("fastTapDelay", fastTapDelay);
  ar("fastTapHoldDelay", fastTapHoldDelay);
}

}  // namespace morvane::ui
