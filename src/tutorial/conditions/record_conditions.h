#pragma once
// Which tutorials were done, and whether one runs. Without a tutorial to ask about, none of them holds.
#include "foundation/flow/plain_condition.h"
#include "tutorial/runner.h"

namespace morvane::tutorial {

class RecordCondition : public ICondition {
 public:
  AssetRef<TutorialConfig> tutorial;
  BooleanComparator comp = BooleanComparator::isTrue;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;

 protected:
  virtual bool IsRecorded() const = 0;
};

// With the player's progress.
class TutorialIdCondition final : public RecordCondition {
  bool IsRecorded() const override;
};

// On this computer.
class LocalTutorialIdCondition final : public RecordCondition {
  bool IsRecorded() const override;
};

// It was never done on this computer, or at least `delayMinutes` ago.
class LocalRepeatableTutorialIdCondition final : public ICondition {
 public:
  AssetRef<TutorialConfig> tutorial;
  double delayMinutes = 0;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

class TutorialActiveCondition final : public ICondition {
 public:
  BooleanComparator comp = BooleanComparator::isTrue;
  bool Evaluate() override { return Eval(comp, TutorialIsActive()); }
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::tutorial
