#include "engine/input/input.h"

#include <algorithm>
#include <cmath>

namespace morvane::engine {

void Input::BeginFrame() {
  std::erase_if(touches_, [](const Touch& t) { return t.phase == Touch::Phase::Ended; });
  for (Touch& t : touches_) {
    t.phase = Touch::Phase::Stationary;
    t.movement = {0, 0};
  }
  keys_.clear();
  wheel_ = 0;

  later_.clear();
  for (const Event& event : events_) {
    if (MustWait(event)) {
      later_.push_back(event);
    } else {
      Take(event);
    }
  }
  events_.swap(later_);
}

bool Input::MustWait(const Event& event) const {
  if (event.kind == Event::LetGo) return !later_.empty();
  if (event.kind != Event::Press && event.kind != Event::Move && event.kind != Event::Lift) return false;
  const auto isOfFinger = [&event](const auto& other) { return other.finger == event.finger; };
  if (std::any_of(later_.begin(), later_.end(), isOfFinger)) return true;  // the order stays
  const auto touch = std::find_if(touches_.begin(), touches_.end(), isOfFinger);
  if (touch == touches_.end()) return false;
  return touch->phase == Touch::Phase::Began || touch->phase == Touch::Phase::Ended;
}

void Input::Take(const Event& event) {
  switch (event.kind) {
    case Event::KeyDown:
    case Event::KeyUp: keys_.push_back(event); return;
    case Event::Wheel:
      wheel_ += event.steps;
      wheelAt_ = event.at;
      return;
    case Event::LetGo:
      for (Touch& touch : touches_) {
        touch.phase = Touch::Phase::Ended;
        touch.isStray = true;
      }
      return;
    case Event::Press:
      if (!Find(event.finger)) touches_.push_back({.finger = event.finger, .position = event.at});
      return;
    case Event::Move:
    case Event::Lift: break;
  }
  Touch* touch = Find(event.finger);
  if (!touch) return;
  touch->movement += event.at - touch->position;
  touch->position = event.at;
  if (event.kind == Event::Lift) {
    touch->phase = Touch::Phase::Ended;
  } else if (touch->phase == Touch::Phase::Stationary) {
    touch->phase = Touch::Phase::Moved;
  }
}

Touch* Input::Find(int finger) {
  const auto touch =
      std::find_if(touches_.begin(), touches_.end(), [finger](const Touch& t) { return t.finger == finger; });
  return touch == touches_.end() ? nullptr : &*touch;
}

bool Input::WasPressed(Key key) const {
  return std::any_of(keys_.begin(), keys_.end(),
                     [key](const Event& e) { return e.kind == Event::KeyDown && e.key == key; });
}
bool Input::WasReleased(Key key) const {
  return std::any_of(keys_.begin(), keys_.end(),
                     [key](const Event& e) { return e.kind == Event::KeyUp && e.key == key; });
}

float Input::WheelPinch() const { return std::pow(1.1f, -wheel_); }

}  // namespace morvane::engine
