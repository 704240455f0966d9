#pragma once
// Brings a part of another topic to one of the free places around the dungeon (views/common/hud/places.h):
//
//   - Place: {class: HudGuest, guest: quest_hud, place: hud_quests}
#include <string>

#include "engine/scene/component.h"
#include "foundation/content/asset.h"

namespace morvane::views {

class HudGuest final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Start() override { Run(Enter()); }
  Routine Enter();
  TemplateRef<SceneObject> guest_;
  std::string place_;
};

}  // namespace morvane::views
