#pragma once
// Commands that put something on the layer of the tutorials: the guide and his words, a reward.
#include "foundation/base/signal.h"
#include "gamestate/rewards/reward_config.h"
#include "tutorial/commands/command.h"

namespace morvane::ui {
class TutorialScreen;
}
namespace morvane::views {
class SimpleRewardScreen;
}

namespace morvane::tutorial {

// Until the player has read it and tapped.
class WaitForTutorialDialog final : public ICommand {
 public:
  TemplateRef<TutorialScreen> screen;
  void OnEnter(StateMachineContext&) override;
  void OnExit(StateMachineContext&) override;
  bool IsFinished() const override { return isPressed_; }
  void Serialize(Archive& ar) override;

 private:
  void Hear(const std::string& clickedId);
  bool isPressed_ = false;
  int block_ = 0;
  Connection clicked_;
};

// The script goes on while the screen is there.
class PushTutorialScreenCmd final : public InstantCommand {
 public:
  TemplateRef<TutorialScreen> screen;
  void Update(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};
class PopTutorialScreenCmd final : public InstantCommand {
 public:
  void Update(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

// Only shows it, until the player closes the screen. `SetTutorialIdWithRewardCmd` grants it.
class ShowRewardScreenCmd final : public ICommand {
 public:
  TemplateRef<SimpleRewardScreen> rewardScreen;
  AssetRef<RewardConfig> rewardConfig;
  void OnEnter(StateMachineContext&) override;
  bool IsFinished() const override { return !rewardScreen || *isClosed_; }
  void Serialize(Archive& ar) override;

 private:
  std::shared_ptr<bool> isClosed_ = std::make_shared<bool>(false);  // the screen may outlive the script
};

}  // namespace morvane::tutorial
