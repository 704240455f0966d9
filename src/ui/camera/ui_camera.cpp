#include "ui/camera/ui_camera.h"

#include "engine/animation/animator.h"
#include "engine/graphics/painter.h"
#include "engine/stage/scenery.h"
#include "ui/performance/performance_manager.h"

namespace morvane::ui {

void ShowInUiLayer(SceneObject& model) {
  for (Scenery* scenery : model.AllBelow<Scenery>()) scenery->layer = kUiLayer;
}

void UiCamera::Awake() {
  uiCamera_->SetEnabled(false);
  static int count = 0;
  Object().place.position.x = 100.f * static_cast<float>(++count % 100);  // no other camera sees its subject
}

void UiCamera::OnEnable() {
  if (rawImage_) Activate(*rawImage_);
}

void UiCamera::Activate(Image& image) {
  Release();
  image_ = &image;
  if (Animator* animator = Object().Get<Animator>()) animator->Play("Spawn");
}

void UiCamera::Release() {
  if (image_) image_->texture.reset();
  image_ = nullptr;
  if (!uiCamera_) return;  // gone together with this
  uiCamera_->target.reset();
  uiCamera_->SetEnabled(false);
}

// It is laid out after this: a new image shows its picture from the next frame on.
void UiCamera::LateUpdate() {
  if (!image_) return;
  Renderer& renderer = Painter::Instance()->renderer;
  const PerformanceManager* performance = PerformanceManager::Instance();
  const float scale = renderer.Scale() * resolutionFactor_ * (performance ? performance->RenderScale() : 1);
  const glm::ivec2 size = image_->Area().Size() * scale;
  const std::shared_ptr<Texture>& texture = uiCamera_->target;
  if (size.x < 10 || size.y < 10 || (texture && texture->Size() == size)) return;
  uiCamera_->target = image_->texture = renderer.MakeTexture(size, true);
  uiCamera_->SetEnabled(texture != nullptr);
}

void UiCamera::Serialize(Archive& ar) {
  ar("uiCamera", uiCamera_);
  ar.Optional("cameraFocusPoint", cameraFocusPoint_);
  ar.Optional("rawImage", rawImage_);
  ar("resolutionFactor", resolutionFactor_);
}

}  // namespace morvane::ui
