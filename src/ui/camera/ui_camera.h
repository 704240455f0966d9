#pragma once
// Shows a part of the world in the interface, such as the hero on a hero's screen. Its camera sees only what
// `ShowInUiLayer` was told of.
#include <string>

#include "engine/scene/scene_object.h"
#include "engine/stage/camera.h"
#include "engine/widgets/image.h"
#include "foundation/content/part.h"

namespace morvane::ui {

class UiCamera final : public Component {
 public:
  // Draws into the image until it is released. The picture is always as large as the image on the screen.
  void Activate(Image& image);
  void Release();

  Camera& GetCamera() const { return *uiCamera_; }
  SceneObject& CameraFocusPoint() const { return *cameraFocusPoint_; }  // where its subject stands

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override { Release(); }
  void LateUpdate() override;

  Part<Camera> uiCamera_;
  Part<SceneObject> cameraFocusPoint_;
  Part<Image> rawImage_;  // when set, it draws there without being asked
  float resolutionFactor_ = 1;
  Ref<Image> image_;
};

// The layer of cameras for the interface.
inline constexpr int kUiLayer = 5;
void ShowInUiLayer(SceneObject& model);  // and all below it

}  // namespace morvane::ui
