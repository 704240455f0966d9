#include "views/modes/labyrinth/floor/labyrinth_node.h"

#include "engine/scene/scene_object.h"
#include "ui/camera/simple_camera.h"

namespace morvane::views {

// ---- the label

void FloatingNodeUI::LateUpdate() {
  FloatingUI::LateUpdate();
  if (const SimpleCamera* camera = SimpleCamera::Instance()) {
    Object().Get<Widget>()->layout.scale = sizeFactor_ / std::max(sizeFactor_, camera->radius);
  }
}

void FloatingNodeUI::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("label", label_);
  ar("sizeFactor", sizeFactor_);
}

// ---- the node

void LabyrinthNode::OnShow(const FloorNode& layout, const LocalizableTextProperty& fieldName) {
  layout_ = &layout;
  fieldName_ = fieldName;
  Object().name = layout.id;
  Object().place.position = {layout.place[0], 0, layout.place[1]};
  clickableInfo_->element.OverrideInterfaceId(layout.id);
  Listen(clickableInfo_->Clicked, [this] { Clicked(); });
  SetHighlightActive(false);
}

glm::vec3 LabyrinthNode::Position() const { return Object().WorldPlace().position; }
glm::vec3 LabyrinthNode::PlayerPosition() const { return playerPosition_->WorldPlace().position; }
Animator* LabyrinthNode::GetAnimator() const { return Object().Get<Animator>(); }

void LabyrinthNode::SetFog(bool fog) {
  platformFog_->SetActive(fog);
  platformNoFog_->SetActive(!fog);
}

bool LabyrinthNode::HasFog() const { return platformFog_->IsActive(); }

void LabyrinthNode::ShowContent(bool show) { container_->SetActive(show); }

void LabyrinthNode::ShowAsDone(bool isDone) {
  waiting_->SetActive(!isDone);
  done_->SetActive(isDone);
}

void LabyrinthNode::SetHighlightActive(bool active) {
  highlight_->SetActive(active);
  if (active && !label_) {
    label_ = &FloatingUiManager::Instance()->AddFloatingUI(nodeUi_, Object());
    label_->SetLabel(fieldName_.LocalizedText());
  }
  if (!active && label_) std::exchange(label_, {})->Release();
}

void LabyrinthNode::Serialize(Archive& ar) {
  ar("platformFog", platformFog_);
  ar("platformNoFog", platformNoFog_);
  ar("container", container_);
  ar("waiting", waiting_);
  ar("done", done_);
  ar("playerPosition", playerPosition_);
  ar("highlight", highlight_);
  ar("clickableInfo", clickableInfo_);
  ar("nodeUi", nodeUi_);
}

}  // namespace morvane::views
