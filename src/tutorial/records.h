#pragma once
// What tutorials remember and ask: whether one was done, and what the player sees.
#include "foundation/flow/comparator.h"
#include "foundation/flow/condition.h"
#include "tutorial/instant_command.h"
#include "tutorial/runner.h"

namespace morvane::tutorial {

class SetTutorialIdCmd final : public InstantCommand {
 public:
  AssetRef<TutorialConfig> tutorial;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

class TutorialIdCondition final : public ICondition {
 public:
  AssetRef<TutorialConfig> tutorial;
  BooleanComparator comp = BooleanComparator::isTrue;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// Whether something with this id is there.
class UIManagerCondition final : public ICondition {
 public:
  BooleanComparator comp = BooleanComparator::isTrue;
  std::string interfaceId;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::tutorial
