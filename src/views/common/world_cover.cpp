#include "views/common/world_cover.h"

#include "ui/simple_camera.h"

namespace morvane::views {

static constexpr float kFade = 0.3f;  // until the screen has come

static void DrawWorld(bool draw) {
  if (const SimpleCamera* camera = SimpleCamera::Instance()) camera->GetCamera().SetEnabled(draw);
}

Routine WorldCover::Cover() {
  co_await Seconds(kFade);
  isCovering_ = true;
  ++covers_;
  DrawWorld(false);
}

void WorldCover::OnDisable() {
  if (!isCovering_) return;
  isCovering_ = false;
  if (--covers_ == 0) DrawWorld(true);
}

}  // namespace morvane::views
