#pragma once
// Commands for tutorials in the labyrinth.
#include "rules/modes/labyrinth/config/floor_config.h"
#include "tutorial/commands/camera_commands.h"

namespace morvane::tutorial {

// To the node with this id; without one, to the first of that type.
class MoveCameraToNode final : public MoveCameraCommand {
 public:
  std::string nodeId;
  LabyrinthNodeType nodeType = LabyrinthNodeType::None;
  float zoomFactor = 1;
  void OnEnter(StateMachineContext& ctx) override;
  void Serialize(Archive& ar) override;

 private:
  const SceneObject* FindTarget() const override;
};

}  // namespace morvane::tutorial
