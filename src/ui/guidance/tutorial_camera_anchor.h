#pragma once
// Places in the world that tutorials know by name: an area, its crystals, a dungeon on the map.
#include <string>

#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

namespace morvane::ui {

class TutorialCameraAnchor final : public Component {
 public:
  const std::string& Id() const { return id_; }
  void SetId(std::string id);  // "": nobody finds it

  // The one that took the name last. Null when there is none.
  static SceneObject* Get(const std::string& id);

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnDestroy() override;
  std::string id_;
};

}  // namespace morvane::ui
