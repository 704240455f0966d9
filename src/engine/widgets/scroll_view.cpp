#include "engine/widgets/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/input/input.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/world.h"
#include "engine/widgets/widget.h"

namespace morvane::engine {

static constexpr float kSlowing = 3;     // share of its speed that rolling content loses in a second, exponentially
static constexpr float kPull = 12;       // how fast it springs back and glides
static constexpr float kSlowest = 10;    // points a second
static constexpr float kWheelStep = 80;  // points

void ScrollView::ScrollTo(float position, bool glide) {
  const float to = std::clamp(position, 0.f, range_);
  speed_ = 0;
  if (glide) {
    target_ = to;
  } else {
    target_.reset();
    position_ = to;
  }
}

void ScrollView::Center(const Widget& part, bool glide) {
  const Rect view = Object().Get<Widget>()->Area();
  ScrollTo(position_ + part.Area().Center().y - view.Center().y, glide);
}

float ScrollView::Follow(float view, float content) {
  range_ = std::max(0.f, content - view);
  const float scale = Painter::Instance()->renderer.Scale();
  return std::round(position_ * scale) / scale;  // from pixel to pixel, or letters would tremble
}

void ScrollView::OnDragStart(const Pointer&) {
  isDragged_ = true;
  target_.reset();
  speed_ = 0;
}

void ScrollView::OnDrag(const Pointer& pointer) {
  const float moved = -pointer.movement.y / Painter::Instance()->renderer.Scale();
  const bool isBeyond = position_ < 0 || position_ > range_;
  position_ += isBeyond ? moved / 3 : moved;  // it resists
  dragged_ += moved;
}

void ScrollView::OnDragEnd(const Pointer&) { isDragged_ = false; }

void ScrollView::OnWheel(float steps) { ScrollTo(target_.value_or(position_) - steps * kWheelStep, true); }

void ScrollView::Update() {
  const float time = GetWorld().time.realFrame;
  if (time <= 0) return;
  if (isDragged_) {  // the speed of the last moments, so that a finger that rests before it lifts stops the content
    speed_ += (dragged_ / time - speed_) * std::min(1.f, time * 20);
    dragged_ = 0;
    return;
  }
  const float end = target_.value_or(std::clamp(position_, 0.f, range_));
  if (target_ || end != position_) {
    position_ += (end - position_) * std::min(1.f, time * kPull);
    speed_ = 0;
    if (std::abs(end - position_) < 0.5f) {
      position_ = end;
      target_.reset();
    }
    return;
  }
  const Input* const input = Input::Instance();
  const bool isTouched = input && std::any_of(input->Touches().begin(), input->Touches().end(),
                                              [](const Touch& touch) { return touch.phase == Touch::Phase::Began; });
  if (isTouched) speed_ = 0;  // a finger stops it
  position_ += speed_ * time;
  speed_ *= std::exp(-kSlowing * time);
  if (std::abs(speed_) < kSlowest) speed_ = 0;
}

}  // namespace morvane::engine
