#pragma once
// Commands about what lives in the dungeon: its wisps and its fights.
#include "tutorial/camera_commands.h"

namespace morvane::tutorial {

// The camera flies along with a wisp, and the player cannot move it, until the other command ends that.
class FollowWispTutorialStartCommand final : public InstantCommand {
 public:
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};
class FollowWispTutorialEndCommand final : public InstantCommand {
 public:
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

// Begins or stops the fight of the area that has opened last.
class SetDungeonBattleStateLatestArea final : public InstantCommand {
 public:
  bool activate = false;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::tutorial
