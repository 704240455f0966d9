#include "views/dungeon/world_label.h"

#include "engine/widget.h"
#include "ui/simple_camera.h"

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
