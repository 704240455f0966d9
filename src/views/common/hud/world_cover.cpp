#include "views/common/hud/world_cover.h"

#include "ui/camera/simple_camera.h"

namespace morvane::views {

static constexpr float kFade = 0.3f;  // until the screen has come

Routine WorldCover::Cover() {
  co_await Seconds(kFade);
  isCovering_ = true;
  ++covers_;
  if (const SimpleCamera* world = SimpleCamera::Instance()) camera_ = &world->GetCamera();
  if (camera_) camera_->SetEnabled(false);
}

void WorldCover::OnDisable() {
  if (!isCovering_) return;
  isCovering_ = false;
  if (--covers_ == 0 && camera_) camera_->SetEnabled(true);
}

}  // namespace morvane::views
