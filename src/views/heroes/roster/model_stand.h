#pragma once
// Where a hero stands on a screen. A finger turns him, a tap makes him cheer.
#include "engine/input/pointer_listener.h"
#include "engine/widgets/selectable.h"
#include "rules/battle/config/hero_config.h"
#include "ui/camera/ui_camera.h"
#include "ui/effects/world_fx.h"

namespace morvane::views {

// On a part of a figure that is seen only on the stand, or everywhere but there.
class ShowInHeroScreenTag final : public Component {
 public:
  void Apply() const { Object().SetActive(show_); }
  void Serialize(Archive& ar) override { ar("show", show_); }

 private:
  bool show_ = false;
};

class ModelStand final : public Selectable, public DragListener {
 public:
  Signal<> Clicked;

  void Show(const HeroConfig* type);  // in place of the one that was there; null leaves it empty
  void Cheer();
  void PlayFx(TemplateRef<WorldFxInstance> effect);  // on him

  void OnDrag(const Pointer& pointer) override;
  void Serialize(Archive& ar) override;

 private:
  void OnClicked() override { Clicked(); }
  void Update() override;
  void Turn(float degrees);

  Part<UiCamera> view_;
  Ref<SceneObject> model_;
  float rotation_ = 0;
  float rotationSpeed_ = 0;  // degrees in a sixtieth of a second
};

}  // namespace morvane::views
