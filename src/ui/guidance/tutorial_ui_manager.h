#pragma once
// What a tutorial makes of the interface: the buttons that it lets the player press, and those that it points at.
#include <set>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "foundation/base/one.h"
#include "foundation/content/asset.h"
#include "ui/guidance/ui_manager.h"

namespace morvane::ui {

class TutorialUIManager : public One<TutorialUIManager> {
 public:
  // Blocks all buttons, until some are allowed. Answers the number of this block: a command that may end late lifts it
  // by that, and so leaves a later block alone.
  int BlockButtons();
  void AllowButton(std::string id) { allowedButtons_.insert(std::move(id)); }
  void UnblockButtons() { blockButtons_ = false; }
  void UnblockButtons(int block) { blockButtons_ = blockButtons_ && block != lastBlock_; }
  bool IsBlocking() const { return blockButtons_; }
  bool CanPressAllowedButton() const;  // one of them is there, and nothing lies over it

  // The marker comes as soon as something with this id is shown.
  void HighlightUI(std::string id) { highlighted_.insert(std::move(id)); }
  void UnhighlightUI(const std::string& id) { highlighted_.erase(id); }
  void QuickHighlight(float seconds, const std::string& id);

  void Reset();

  // The name under which a press on it is let through and reported; null when it is not.
  const std::string* NameOfPress(const UiElement& element) const;
  const std::set<std::string>& Highlighted() const { return highlighted_; }
  bool IsHighlighted(const UiElement& element) const;

 private:
  bool blockButtons_ = false;
  int lastBlock_ = 0;
  std::set<std::string> allowedButtons_;
  std::set<std::string> highlighted_;
};

// Brings what is highlighted into sight, and keeps a marker on it while it can be pressed. Stands on the layer of the
// tutorials, above the menus.
class HighlightMarkers final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  struct Marker {
    Ref<SceneObject> on;
    Ref<SceneObject> object;
    bool isWanted;
  };
  void LateUpdate() override;
  Marker& MarkerOn(SceneObject& object);

  TemplateRef<SceneObject> marker_;
  std::vector<Marker> markers_;
};

}  // namespace morvane::ui
