#pragma once
// Runs scripts: the tutorials of its scene, whenever one of them may start, and what others hand it, such as the
// opening of a new area. One at a time, a step in each frame. A script that breaks off leaves nothing behind, and one
// that leaves the player nothing to press is broken off.
#include <memory>
#include <vector>

#include "engine/scene/component.h"
#include "foundation/flow/command.h"
#include "ui/guidance/tutorials.h"

namespace morvane::tutorial {

// It may start whenever all conditions hold. To run only once, its script has to record that it is done, and a
// condition has to ask for that.
struct TutorialConfig final : Asset {
  std::string id;
  ConditionList conditions;
  CommandList commands;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override { commands.Check(problems); }  // more in tutorial_check.h
};

class TutorialContext final : public Component, public Tutorials {
 public:
  static TutorialContext* Find() { return dynamic_cast<TutorialContext*>(Instance()); }  // null in a scene without one

  bool TutorialIsActive() const override { return Running(); }
  bool CanStartTutorial() const override { return running_ || FindNext(); }
  bool AllAreDone() const override;
  void PushCommands(Commands commands, std::string_view context) override;
  void PushTutorial(const TutorialConfig& tutorial);
  void CancelTutorial() { Drop(); }
  void PutOff();  // the tutorial that runs does not begin again in this scene

  const TutorialConfig* Running() const { return running_ ? tutorial_ : nullptr; }  // null also for others' scripts
  int32_t CommandIndex() const { return running_ ? running_->CommandIndex() : -1; }
  float QuietSeconds() const;  // see `QuietMomentCondition`

  void Serialize(Archive& ar) override { ar("tutorials", tutorials_); }

 private:
  void Start() override { StartNext(); }
  void OnDestroy() override { LiftBlocks(); }
  void Update() override;
  const TutorialConfig* FindNext() const;  // the first that may start, or null
  void StartNext();
  void Begin(Commands commands, const TutorialConfig* tutorial);
  void Step();
  void RescueStrandedPlayer();
  void Drop();
  void LiftBlocks();

  std::vector<AssetRef<TutorialConfig>> tutorials_;  // the most important first
  std::shared_ptr<StateMachine> running_;
  const TutorialConfig* tutorial_ = nullptr;
  float quietFor_ = 0, strandedFor_ = 0;  // seconds
};

}  // namespace morvane::tutorial
