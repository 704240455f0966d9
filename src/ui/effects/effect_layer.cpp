#include "ui/effects/effect_layer.h"

#include "engine/scene/world.h"
#include "ui/effects/reward_flight.h"

namespace morvane::ui {

void FXLayerManager::Awake() { lastButtonFx_ = lastPopup_ = GetWorld().time.realNow; }

static bool HasPassed(double seconds, double now, double& last) {
  if (now - last <= seconds) return false;
  last = now;
  return true;
}

void FXLayerManager::PlayButtonFx(TemplateRef<ButtonFX> which, glm::vec2 screenPosition) {
  if (!HasPassed(0.05, GetWorld().time.realNow, lastButtonFx_)) return;
  PlayFx(which).Object().Get<Widget>()->MoveTo(screenPosition);
}

void FXLayerManager::PlayBezierFx(TemplateRef<BezierRewardFx> which, glm::vec2 from, glm::vec2 to,
                                  std::function<void()> arrived, PictureRef icon) {
  BezierRewardFx& flight = PlayFx(which);
  if (icon) flight.SetIcon(icon);
  if (arrived) flight.AddPlaybackFinishedCallback(std::move(arrived));
  flight.Init(from, to);
}

bool FXLayerManager::MayShowPopup() { return HasPassed(1, GetWorld().time.realNow, lastPopup_); }

void FXLayerManager::ShowPopup(TemplateRef<MessageBoxScreenFx> which, const std::string& header,
                               const std::string& message) {
  if (MessageBoxScreenFx* popup = ShowPopup(which)) popup->SetText(header, message);
}

}  // namespace morvane::ui
