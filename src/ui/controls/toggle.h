#pragma once
// A switch, and an information that comes and goes with a tap.
#include "engine/scene/scene_object.h"
#include "foundation/base/signal.h"
#include "foundation/content/part.h"
#include "ui/controls/button.h"

namespace morvane::ui {

class ToggleButton final : public Component {
 public:
  Signal<bool> Toggled;  // by the player

  void SetState(bool on);
  bool State() const { return state_; }
  StatefulButton& Button() const { return *button_; }

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Show();

  Part<StatefulButton> button_;
  Part<SceneObject> onContent_, offContent_;
  PictureRef onSprite_, onPressedSprite_, offSprite_, offPressedSprite_;
  bool state_ = true;
};

class InfoToggle final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnEnable() override;
  void OnDisable() override { clicked_.End(); }

  Part<SimpleButton> infoClickAble_;
  Part<SceneObject> infoDisplay_;
  Connection clicked_;
};

}  // namespace morvane::ui
