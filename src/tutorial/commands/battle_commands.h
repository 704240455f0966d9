#pragma once
// Commands for tutorials in the battle scene: choosing heroes, moving them, the first special.
#include "foundation/base/signal.h"
#include "tutorial/commands/command.h"

namespace morvane::tutorial {

class BattlePause final : public InstantCommand {
 public:
  bool pause = false;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

// The player can tap nothing but this kind of hero, until one stands in the formation.
class SelectHeroCommand final : public ICommand, public NamesParts {
 public:
  std::string heroId;
  void OnEnter(StateMachineContext&) override { PointAt({heroId}); }
  void OnExit(StateMachineContext&) override { StopPointingAt({heroId}); }
  std::vector<std::string> InterfaceIds() const override { return {heroId}; }
  bool IsFinished() const override;
  void Serialize(Archive& ar) override;
};

// A finger shows how heroes change places, until the player has done it.
class ShowFormationTutorial final : public ICommand {
 public:
  void OnEnter(StateMachineContext&) override;
  void OnExit(StateMachineContext&) override;
  bool IsFinished() const override;
  void Serialize(Archive& ar) override;

 private:
  bool isDone_ = false;
  Connection clicked_;
};

// Until a hero of the player is about to use his special.
class WaitForAbility final : public ICommand {
 public:
  void OnEnter(StateMachineContext&) override;
  void Update(StateMachineContext&) override;
  void OnExit(StateMachineContext&) override;
  bool IsFinished() const override;
  void Serialize(Archive& ar) override;

 private:
  double until_ = 0;  // on the clock of the fight
};

}  // namespace morvane::tutorial
