#include "views/common/hud/world_cover.h"

#include "ui/camera/simple_camera.h"
#include "ui/effects/floating_ui.h"

namespace morvane::views {

static constexpr float kFade = 0.3f;  // until the screen has come

Routine WorldCover::Cover() {
  co_await Seconds(kFade);
  isCovering_ = true;
  ++covers_;
  if (const SimpleCamera* world = SimpleCamera::Instance()) camera_ = &world->GetCamera();
  if (const FloatingUiManager* layer = FloatingUiManager::Instance()) labels_ = layer->Object().Get<Widget>();
  ShowWorld(false);
}

void WorldCover::OnDisable() {
  if (!isCovering_) return;
  isCovering_ = false;
  if (--covers_ == 0) ShowWorld(true);
}

void WorldCover::ShowWorld(bool isShown) {
  if (camera_) camera_->SetEnabled(isShown);
  if (labels_) labels_->layout.opacity = isShown ? 1.f : 0.f;
}

}  // namespace morvane::views
