#include "ui/effects/charging_timer_ui.h"

#include "engine/scene/scene_object.h"

namespace morvane::ui {

void ChargingTimerUi::SetTimer(ChargingTimer& timer) {
  timer_ = &timer;
  done_ = timer.Done.Connect([this](ChargingTimer&) {
    if (std::exchange(timer_, nullptr) && IsRunning()) Release();
  });
}

void ChargingTimerUi::OnPooledInit() {
  timer_ = nullptr;
  done_ = {};
}

void ChargingTimerUi::LateUpdate() {
  if (timer_) spinner_->fillAmount = filler_->Object().motion.scale.y = timer_->GetFill();
  FloatingUI::LateUpdate();
}

void ChargingTimerUi::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("spinner", spinner_);
  ar("filler", filler_);
}

}  // namespace morvane::ui
