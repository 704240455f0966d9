#include "ui/controls/progress_bar.h"

#include <algorithm>

#include "foundation/base/to_int.h"

namespace morvane::ui {

void ResponsiveProgressBar::Awake() {
  Widget::Awake();
  Show(value_);
}

void ResponsiveProgressBar::SetValue(float value) {
  targetValue_ = value;
  Show(value);
}

void ResponsiveProgressBar::ClearSlider() {
  if (clearFx_) clearFx_->particles.Emit(ToInt(particleEmission_));
  targetValue_ = 0;
}

void ResponsiveProgressBar::Update() {
  const float step = (targetValue_ - value_) * std::min(1.f, sensitivity_ * FrameTime());
  if (step == 0) return;
  const float before = value_;
  Show(std::clamp(value_ + step, 0.f, 1.f));
  if (fillFx_) fillFx_->particles.Emit(ToInt((value_ - before) * particleEmission_));
}

void ResponsiveProgressBar::Show(float value) {
  value_ = value;
  if (fillRect_) fillRect_->filled = value;
}

void ResponsiveProgressBar::Serialize(Archive& ar) {
  Widget::Serialize(ar);
  ar.Main("value", targetValue_);
  ar("fillRect", fillRect_);
  ar.Optional("fillFx", fillFx_);
  ar.Optional("clearFx", clearFx_);
  ar("particleEmission", particleEmission_);
  ar("sensitivity", sensitivity_);
  value_ = targetValue_;
}

}  // namespace morvane::ui
