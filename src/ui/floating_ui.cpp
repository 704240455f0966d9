#include "ui/floating_ui.h"

#include "ui/simple_camera.h"
#include "ui/vector_field.h"

namespace morvane::ui {

void FloatingUI::SetTarget(const SceneObject& target) {
  target_ = &target;
  position_.reset();
}

void FloatingUI::SetTarget(glm::vec3 position) {
  target_ = nullptr;
  position_ = position;
}

void FloatingUI::LateUpdate() {
  if (!target_ && !position_) return Release();
  const SimpleCamera* camera = SimpleCamera::Instance();
  if (!camera) return;
  const glm::vec3 place = position_ ? *position_ : target_->WorldPlace().position;
  const View::Point point = camera->GetCamera().GetView().See(place + offset_);
  constexpr glm::vec2 kNowhere(-10000);  // for what lies behind the camera
  Object().Get<Widget>()->MoveTo(point.depth > 0 ? point.at : kNowhere);
}

void FloatingUI::Serialize(Archive& ar) { ReadVector(ar, "offset", offset_); }

// ---- timers

void ChargingTimerUi::SetTimer(ChargingTimer& timer) {
  timer_ = &timer;
  done_ = timer.Done.Connect([this](ChargingTimer&) { Release(); });
}

void ChargingTimerUi::Update() {
  if (!timer_) return;
  if (done_) return SetFill(timer_->GetFill());
  timer_ = nullptr;
  Release();
}

void ChargingTimerUi::SetFill(float share) {
  if (spinner_) spinner_->fillAmount = share;
  if (filler_) filler_->fillAmount = share;
}

void ChargingTimerUi::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar.Optional("spinner", spinner_);
  ar.Optional("filler", filler_);
}

}  // namespace morvane::ui
