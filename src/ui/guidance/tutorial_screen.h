#pragma once
// The guide speaks, letter by letter. A tap shows all of the text, the next one tells the tutorial to go on: the script
// then closes the panel.
#include "engine/scene/scene_object.h"
#include "ui/screens/screen.h"

namespace morvane::ui {

class LocalizableText;

class TutorialScreen final : public IScreen {
 public:
  // What the tutorial hears as clicked.
  const std::string& InterfaceId() const { return interfaceId_.empty() ? ScreenId() : interfaceId_; }

  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void OnDefaultCloseAction() override;
  void Update() override;
  bool IsAllShown() const;

  std::string interfaceId_;
  Part<LocalizableText> tutorialText_;
  Part<SceneObject> arrow_;  // invites to go on
  float charactersPerSecond_ = 35;
  float minScreenTime_ = 1;

  float screenTime_ = 0;
  float visibleChars_ = 0;
};

}  // namespace morvane::ui
