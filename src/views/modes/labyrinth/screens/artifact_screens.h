#pragma once
// Artifacts on screen: their card, the list of those that the run owns, and the choice after a battle.
#include "engine/widgets/image.h"
#include "rules/modes/labyrinth/config/artifacts_config.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/screens/screen.h"

namespace morvane::views {

class LabyrinthArtifactCard final : public Component {
 public:
  void Show(const LabyrinthArtifactConfig& artifact);
  StatefulButton& Button() const { return *button_; }
  void Serialize(Archive& ar) override;

 private:
  Part<Image> icon_;
  Part<LocalizableText> header_, text_;
  Part<StatefulButton> button_;
};

// The rarest first, then by their names.
class LabyrinthArtifactScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  Part<SceneObject> container_, nothingYet_;
};

struct LabyrinthArtifactSelectionConfig {
  std::vector<std::string> artifactList;
};

// Answers the id of the one that was picked. There is no other way out.
class LabyrinthArtifactSelectionScreen final : public CloseableScreen<LabyrinthArtifactSelectionConfig, std::string> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void OnDefaultCloseAction() override {}
  Part<SceneObject> container_;
};

}  // namespace morvane::views
