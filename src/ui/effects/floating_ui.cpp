#include "ui/effects/floating_ui.h"

#include "engine/geometry/vector_field.h"
#include "engine/widgets/widget.h"
#include "ui/camera/simple_camera.h"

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

}  // namespace morvane::ui
