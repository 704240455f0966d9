#pragma once
// Something in the world that can be tapped: a wisp, an area, a node of a map.
#include "engine/scene/scene_object.h"
#include "engine/stage/solid.h"
#include "foundation/content/part.h"
#include "ui/guidance/ui_manager.h"

namespace morvane::ui {

class ClickableInfo final : public Solid {
 public:
  ClickableInfo() { size = glm::vec3(2); }

  Signal<> Clicked;
  UiElement element{*this};

  void OnClick();

  void Serialize(Archive& ar) override;

 private:
  void OnEnable() override { element.Register(); }
  void Update() override;

  Part<SceneObject> highlight_;  // shown while a tutorial points at it
};

}  // namespace morvane::ui
