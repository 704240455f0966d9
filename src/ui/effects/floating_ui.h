#pragma once
// Labels and markers that hang over something in the world.
//
//   FloatingUiManager::Instance()->AddFloatingUI(areaLabel, area.Object());
#include <optional>

#include "foundation/base/one.h"
#include "ui/effects/object_pool.h"

namespace morvane::ui {

class FloatingUI : public Poolable {
 public:
  void SetTarget(const SceneObject& target);
  void SetTarget(glm::vec3 position);
  const glm::vec3& Offset() const { return offset_; }  // from there, in the world

  void Serialize(Archive& ar) override;

 protected:
  void LateUpdate() override;

 private:
  glm::vec3 offset_{0};
  Ref<const SceneObject> target_;
  std::optional<glm::vec3> position_;
};

// The layer on which they hang, below all menus.
class FloatingUiManager final : public Component, public One<FloatingUiManager> {
 public:
  // It follows the object, and goes back to its pool with it.
  template <class Label>
  Label& AddFloatingUI(TemplateRef<Label> which, const SceneObject& target) {
    Label& label = PooledObjectManager::Instance()->GetTypedObject(which, Object());
    label.SetTarget(target);
    return label;
  }
  // It stays at a place, twice its offset above it.
  template <class Label>
  Label& AddFloatingUI(TemplateRef<Label> which, glm::vec3 position) {
    Label& label = PooledObjectManager::Instance()->GetTypedObject(which, Object());
    label.SetTarget(position + label.Offset());
    return label;
  }
};

}  // namespace morvane::ui
