#pragma once
// Commands that note that a tutorial is done, and pay for it. When that cannot be stored the script goes on, and its
// tutorial comes again another time.
#include "gamestate/rewards/reward_config.h"
#include "tutorial/commands/command.h"
#include "tutorial/runner.h"

namespace morvane::tutorial {

class RecordCommand : public InstantCommand {
 public:
  AssetRef<TutorialConfig> tutorial;
  void Serialize(Archive& ar) override;
};

// With the player's progress.
class SetTutorialIdCmd final : public RecordCommand {
 public:
  void OnEnter(StateMachineContext&) override;
};

// Both in one transaction: the reward is neither paid twice nor lost.
class SetTutorialIdWithRewardCmd final : public RecordCommand {
 public:
  AssetRef<RewardConfig> rewardConfig;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

// On this computer only, with the time.
class SetLocalTutorialIdCmd final : public RecordCommand {
 public:
  void OnEnter(StateMachineContext&) override;
};

// The upgrade material that old games are owed: its amount for the guide's words, then the payment.
class GearMigrationPrepareCommand final : public PlainCommand {
 public:
  void OnEnter(StateMachineContext&) override;
};
class GearMigrationTriggerCommand final : public PlainCommand {
 public:
  void OnEnter(StateMachineContext&) override;
};

}  // namespace morvane::tutorial
