#pragma once
// Something in the world that can be tapped: a wisp, an area, a node of a map.
#include <glm/vec3.hpp>

#include "engine/ray.h"
#include "engine/scene_object.h"
#include "foundation/part.h"
#include "ui/ui_manager.h"

namespace morvane::ui {

class ClickableInfo final : public Component {
 public:
  Signal<> Clicked;
  UiElement element{*this};

  void OnClick();
  Volume GetVolume() const;  // stands on its object

  void Serialize(Archive& ar) override;

 private:
  void OnEnable() override { element.Register(); }
  void Update() override;

  glm::vec3 size_{2, 2, 2};
  Part<SceneObject> highlight_;  // shown while a tutorial points at it
};

}  // namespace morvane::ui
