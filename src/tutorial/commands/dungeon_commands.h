#pragma once
// Commands about what lives in the dungeon: its wisps, its areas and their fights.
#include "tutorial/commands/command.h"

namespace morvane::tutorial {

// The camera flies along with a wisp, and the player cannot move it, until the command below ends that.
class FollowWispTutorialStartCommand final : public PlainCommand {
 public:
  void OnEnter(StateMachineContext&) override;
};
class FollowWispTutorialEndCommand final : public PlainCommand {
 public:
  void OnEnter(StateMachineContext&) override;
};

// Begins or stops the fight of the area that has opened last.
class SetDungeonBattleStateLatestArea final : public InstantCommand {
 public:
  bool activate = false;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

// The player can press nothing but these, until the area has that level.
class UpgradeAreaUntilLevel final : public ICommand, public NamesParts {
 public:
  std::string locationId, dungeonId, areaId;
  NumericComparator comparator = NumericComparator::less;  // is stored, but always taken as "at least"
  int32_t level = 0;
  bool ignoreBackButton = false;
  std::vector<std::string> interfaceIds;
  void OnEnter(StateMachineContext&) override { PointAt(interfaceIds, ignoreBackButton); }
  void OnExit(StateMachineContext&) override { StopPointingAt(interfaceIds); }
  bool IsFinished() const override;
  std::vector<std::string> InterfaceIds() const override { return interfaceIds; }
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::tutorial
