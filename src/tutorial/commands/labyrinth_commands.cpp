#include "tutorial/commands/labyrinth_commands.h"

#include "ui/camera/simple_camera.h"
#include "views/modes/labyrinth/floor/labyrinth_manager.h"

namespace morvane::tutorial {

const SceneObject* MoveCameraToNode::FindTarget() const {
  const LabyrinthManager* floor = LabyrinthManager::Instance();
  if (!floor) return nullptr;
  const LabyrinthNode* node = nodeId.empty() ? floor->GetNode(nodeType) : floor->GetNode(nodeId);
  return node ? &node->Object() : nullptr;
}

void MoveCameraToNode::OnEnter(StateMachineContext& ctx) {
  MoveCameraCommand::OnEnter(ctx);
  if (FindTarget()) {
    SimpleCamera::Instance()->SetRadius(zoomFactor);
  } else if (nodeId.empty()) {
    LogPlain(LogSeverity::Error, "Node of type not found!");
  }
}

void MoveCameraToNode::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("nodeId", nodeId);
  ar("nodeType", nodeType);
  ar("targetWaitTime", targetWaitTime);
  ar("zoomFactor", zoomFactor);
}

}  // namespace morvane::tutorial
