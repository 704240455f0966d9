#pragma once
// Runs scripts: the tutorials of its scene, whenever one of them may start, and what others hand it, such as the
// opening of a new area. One at a time, a step in each frame.
#include <memory>
#include <vector>

#include "engine/scene/component.h"
#include "foundation/flow/command.h"
#include "ui/guidance/tutorials.h"

namespace morvane::tutorial {

// It may start while all conditions hold. So its script has to record that it is done, and its conditions to ask that.
struct TutorialConfig final : Asset {
  std::string id;
  ConditionList conditions;
  CommandList commands;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override { commands.Check(problems); }
};

class TutorialContext final : public Component, public Tutorials {
 public:
  bool TutorialIsActive() const override { return running_ != nullptr; }
  bool CanStartTutorial() const override { return running_ || FindNext(); }
  void PushCommands(Commands commands, std::string_view context) override;
  void PushTutorial(const TutorialConfig& tutorial);
  void CancelTutorial();

  void Serialize(Archive& ar) override { ar("tutorials", tutorials_); }

 private:
  void Start() override { StartNext(); }
  void OnDestroy() override { Drop(); }
  void Update() override;
  const TutorialConfig* FindNext() const;  // the first that may start, or null
  void StartNext();
  void Begin(Commands commands);
  void Drop();

  std::vector<AssetRef<TutorialConfig>> tutorials_;  // the most important first
  std::shared_ptr<StateMachine> running_;
};

}  // namespace morvane::tutorial
