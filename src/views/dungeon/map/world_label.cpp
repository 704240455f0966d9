#include "views/dungeon/map/world_label.h"

#include "engine/widgets/widget.h"
#include "ui/camera/simple_camera.h"

namespace morvane::views {

void WorldLabel::LateUpdate() {
  FloatingUI::LateUpdate();
  if (const SimpleCamera* camera = SimpleCamera::Instance()) {
    Object().Get<Widget>()->layout.scale = baseSize_ + sizeFactor_ / std::max(1.f, camera->radius);
  }
}

void WorldLabel::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("baseSize", baseSize_);
  ar("sizeFactor", sizeFactor_);
}

}  // namespace morvane::views
