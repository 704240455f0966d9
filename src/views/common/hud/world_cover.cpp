#include "views/common/hud/world_cover.h"

#include <utility>

#include "engine/scene/scene_object.h"
#include "engine/scene/world.h"
#include "ui/camera/simple_camera.h"
#include "ui/effects/floating_ui.h"
#include "ui/screens/screen.h"

namespace morvane::views {

static constexpr float kFade = 0.3f;  // until the screen has come

// A screen that fades out lets the world shine through.
Routine WorldCover::Cover() {
  const IScreen* screen = Object().GetAbove<IScreen>();
  const auto isClosing = [screen] { return screen && screen->IsClosing(); };
  co_await Seconds(kFade);
  if (isClosing()) co_return;
  isCovering_ = true;
  ++covers_;
  if (const SimpleCamera* world = SimpleCamera::Instance()) camera_ = &world->GetCamera();
  if (const FloatingUiManager* layer = FloatingUiManager::Instance()) labels_ = layer->Object().Get<Widget>();
  backstage_ = GetWorld().ActiveScene().FindBelow("backstage");
  ShowWorld(false);
  co_await Until(isClosing);
  Uncover();
}

void WorldCover::Uncover() {
  if (!std::exchange(isCovering_, false)) return;
  if (--covers_ == 0) ShowWorld(true);
}

void WorldCover::ShowWorld(bool isShown) {
  if (camera_) camera_->SetEnabled(isShown);
  if (labels_) labels_->layout.opacity = isShown ? 1.f : 0.f;
  if (backstage_) backstage_->SetActive(!isShown);
}

}  // namespace morvane::views
