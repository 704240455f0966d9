#pragma once
// A node as it stands on the floor: an island in fog or in lamplight, with whoever waits there.
#include "engine/animation/animator.h"
#include "rules/modes/labyrinth/config/floor_config.h"
#include "ui/camera/clickable_info.h"
#include "ui/controls/localizable_text.h"
#include "ui/effects/floating_ui.h"

namespace morvane::views {

// Names a node that the player may go to. It keeps its size, and only shrinks when the camera is far away.
class FloatingNodeUI final : public FloatingUI {
 public:
  void SetLabel(const std::string& label) { label_->SetText(label); }
  void Serialize(Archive& ar) override;

 private:
  void LateUpdate() override;
  Part<LocalizableText> label_;
  float sizeFactor_ = 40;  // the distance from which it shrinks
};

class LabyrinthNode final : public Component {
 public:
  Signal<> Clicked;

  // Goes to its place. Tutorials and play texts know it by its id.
  void OnShow(const FloorNode& layout, const LocalizableTextProperty& fieldName);
  const FloorNode& Layout() const { return *layout_; }
  const std::string& Id() const { return layout_->id; }
  glm::vec3 Position() const;
  glm::vec3 PlayerPosition() const;
  Animator* GetAnimator() const;  // of the chest

  void SetFog(bool fog);
  bool HasFog() const;
  void ShowContent(bool show);  // it makes room for the player's figure
  void ShowAsDone(bool isDone);
  void SetHighlightActive(bool active);

  void Serialize(Archive& ar) override;

 private:
  Part<SceneObject> platformFog_, platformNoFog_, container_, playerPosition_, highlight_;
  Part<SceneObject> waiting_, done_;  // in the container: before and after the player was there
  Part<ClickableInfo> clickableInfo_;
  TemplateRef<FloatingNodeUI> nodeUi_;
  const FloorNode* layout_ = nullptr;
  LocalizableTextProperty fieldName_;
  Ref<FloatingNodeUI> label_;
};

}  // namespace morvane::views
