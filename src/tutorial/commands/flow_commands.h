#pragma once
// Commands that wait for another script or for a scene.
#include "tutorial/commands/command.h"
#include "tutorial/runner.h"

namespace morvane::tutorial {

// Runs it to its end, if its conditions hold now.
class WaitForSubTutorial final : public ICommand {
 public:
  AssetRef<TutorialConfig> tutorial;
  void OnEnter(StateMachineContext&) override;
  void Update(StateMachineContext&) override;
  bool IsFinished() const override { return !script_; }
  void Serialize(Archive& ar) override;

 private:
  std::optional<StateMachine> script_;
};

class WaitForDungeonLoaded final : public ICommand {
 public:
  bool IsFinished() const override;
  void Serialize(Archive& ar) override { StoredVersion(ar, 1, "WaitForDungeonLoaded"); }
};

// The script ends here, with its scene.
class WaitForSceneSwitch final : public ICommand {
 public:
  bool IsFinished() const override { return false; }
  void Serialize(Archive& ar) override { StoredVersion(ar, 1, "WaitForSceneSwitch"); }
};

}  // namespace morvane::tutorial
