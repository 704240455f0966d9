#pragma once
// The guide speaks, letter by letter. A tap shows all of the text, the next one tells the tutorial to go on: the script
// then closes the panel. One with `blocksButtons: false` only says what to do while the script points at something.
#include "engine/scene/scene_object.h"
#include "engine/widgets/widget.h"
#include "ui/screens/screen.h"
#include "ui/screens/tap_guard.h"

namespace morvane::ui {

class LocalizableText;

class TutorialScreen final : public IScreen {
 public:
  // What the tutorial hears as clicked.
  const std::string& InterfaceId() const { return interfaceId_.empty() ? ScreenId() : interfaceId_; }

  bool WaitsForTap() const { return blocksButtons_; }

  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void OnDefaultCloseAction() override;
  void Update() override;
  void LateUpdate() override;
  bool IsAllShown() const;

  std::string interfaceId_;
  Part<LocalizableText> tutorialText_;
  Part<SceneObject> arrow_;  // invites to go on
  float charactersPerSecond_ = 35;
  float minScreenTime_ = 1;
  bool blocksButtons_ = true;
  Part<Widget> box_;  // goes up or down, to leave what is lit in sight

  int block_ = 0;
  float screenTime_ = 0;
  float visibleChars_ = 0;
  TapGuard guard_;  // the second click of a double click must not close what the first one has completed
};

}  // namespace morvane::ui
