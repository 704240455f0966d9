#include "views/heroes/roster/model_stand.h"

#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/animation/animator.h"
#include "engine/templates/templates.h"

namespace morvane::views {

static constexpr float kTurnAcrossScreen = 500;  // degrees
static constexpr float kStageWidth = 540;
static constexpr float kSlowDown = 4;
static constexpr float kFramesPerSecond = 60;
static constexpr float kFade = 0.1f;

void ModelStand::Show(const HeroConfig* type) {
  if (model_) model_->Destroy();
  model_ = nullptr;
  rotation_ = rotationSpeed_ = 0;
  view_->CameraFocusPoint().motion.scale.x = 1;
  if (!type || !type->modelReference) return;
  model_ = &Templates::Instance()->Copy(*type->modelReference.Get(), view_->CameraFocusPoint());
  ShowInUiLayer(*model_);
  for (const ShowInHeroScreenTag* tag : model_->AllBelow<ShowInHeroScreenTag>()) tag->Apply();
}

void ModelStand::Cheer() {
  Animator* animator = model_ ? model_->Get<Animator>() : nullptr;
  if (animator) animator->CrossFadeByShare("Win", kFade);
}

void ModelStand::PlayFx(TemplateRef<WorldFxInstance> effect) {
  WorldFxInstance* shown = effect ? SpawnFx(effect, view_->CameraFocusPoint()) : nullptr;
  if (shown) ShowInUiLayer(shown->Object());
}

void ModelStand::OnDrag(const Pointer& pointer) {
  rotationSpeed_ = pointer.movement.x / kStageWidth * kTurnAcrossScreen;
  Turn(rotationSpeed_);
}

void ModelStand::Update() {
  Selectable::Update();
  const float share = std::min(1.f, FrameTime() * kSlowDown);
  const float toNearestSide = std::round(rotation_ / 180) * 180 - rotation_;  // he must not rest on his edge
  if (!IsHeld()) Turn(rotationSpeed_ * FrameTime() * kFramesPerSecond + toNearestSide * share);
  rotationSpeed_ *= 1 - share;
}

// A paper figure that turns about its own axis is seen from its edge on the way.
void ModelStand::Turn(float degrees) {
  if (!model_ || degrees == 0) return;
  rotation_ += degrees;
  view_->CameraFocusPoint().motion.scale.x = std::cos(glm::radians(rotation_));
}

void ModelStand::Serialize(Archive& ar) {
  Selectable::Serialize(ar);
  ar("view", view_);
}

}  // namespace morvane::views
