#include "engine/widgets/slider.h"

#include <algorithm>

namespace morvane::engine {

void Slider::SetValue(float value) { value_ = std::clamp(value, 0.f, 1.f); }

void Slider::Drag(const Pointer& pointer) {
  const float handle = handle_ ? handle_->Area().width : 0;
  const float room = Area().width - handle;
  if (room <= 0) return;
  const float x = pointer.position.x / Painter::Instance()->renderer.Scale();
  SetValue((x - Area().x - handle / 2) / room);
  Changed(value_);
}

void Slider::LateUpdate() {
  if (fill_) fill_->filled = value_;
  if (!handle_) return;
  handle_->layout.at = {true, {-1, 0}};
  handle_->layout.margin.x = value_ * (Area().width - handle_->Area().width);
}

void Slider::Serialize(Archive& ar) {
  Widget::Serialize(ar);
  ar("value", value_);
  ar.Optional("fill", fill_);
  ar.Optional("handle", handle_);
}

}  // namespace morvane::engine
