#pragma once
// Shows other objects whenever its own one comes or goes. It never hides them.
#include <vector>

#include "engine/scene/scene_object.h"
#include "foundation/storage/archive.h"

namespace morvane::ui {

class MirrorActiveStatusTo final : public Component {
 public:
  void Serialize(Archive& ar) override { ar("objectsToMirrorActiveStatus", objects_); }

 private:
  void OnEnable() override { ShowAll(); }
  void OnDisable() override { ShowAll(); }
  void ShowAll() {
    for (const Part<SceneObject>& object : objects_) {
      if (object) object->SetActive(true);
    }
  }
  std::vector<Part<SceneObject>> objects_;
};

}  // namespace morvane::ui
