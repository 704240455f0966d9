#pragma once
// Scripts: what happens in a tutorial or when an area opens, one command after the other.
//
//   commands:
//   - LabelCmd: again
//   - WaitForConditionCmd: [CanUpgradeWisps: 1]
//   - JumpCmd: {name: again, conditions: [...]}
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "foundation/content/problems.h"
#include "foundation/flow/condition.h"
#include "foundation/storage/archive.h"

namespace morvane::foundation {

class StateMachine;
class StateMachineContext;

// Lives for one run of its script: entered, updated in every frame until it is finished, left.
class ICommand {
 public:
  virtual ~ICommand() = default;
  virtual void Serialize(Archive& ar) = 0;
  virtual void OnEnter(StateMachineContext&) {}
  virtual void Update(StateMachineContext&) {}
  virtual void OnExit(StateMachineContext&) {}
  virtual bool IsFinished() const = 0;
};
Kinds KindsOf(const ICommand*);

using Commands = std::vector<std::unique_ptr<ICommand>>;

// A script as it is authored.
class CommandList {
 public:
  // New commands with each call. One that cannot be decoded is logged and leaves an empty place.
  Commands GetCommandList() const;
  bool Empty() const { return commands_.empty(); }
  void Serialize(Archive& ar);
  void Check(Problems& problems) const;  // labels and jumps

 private:
  std::vector<StoredScript> commands_;
};

class StateMachineContext {
 public:
  explicit StateMachineContext(StateMachine& owner) : stateMachine(owner) {}

  StateMachine& stateMachine;
  void RegisterLabel(const std::string& label);
  void Jump(const std::string& label);  // only to a label that the script has passed
  std::optional<int32_t> TakeJump() { return std::exchange(nextJumpIdx_, {}); }

 private:
  std::map<std::string, int32_t> jumpIndices_;
  std::optional<int32_t> nextJumpIdx_;
};

// Runs one script once. Commands that finish at once hand over within the same `Update`.
class StateMachine {
 public:
  explicit StateMachine(Commands commands);  // enters the first command
  StateMachine(const StateMachine&) = delete;
  StateMachine& operator=(const StateMachine&) = delete;
  void Update();
  bool IsFinished() const { return idx_ >= static_cast<int32_t>(commands_.size()); }
  int32_t CommandIndex() const { return idx_; }

 private:
  void MoveTo(int32_t index);

  Commands commands_;
  int32_t idx_ = -1;
  StateMachineContext ctx_{*this};
};

class LabelCmd final : public ICommand {
 public:
  std::string name;
  void Update(StateMachineContext& ctx) override { ctx.RegisterLabel(name); }
  bool IsFinished() const override { return true; }
  void Serialize(Archive& ar) override;
};

// Goes back to a label, when its conditions hold.
class JumpCmd final : public ICommand {
 public:
  std::string name;
  ConditionList conditions;
  std::string internalId;
  void Update(StateMachineContext& ctx) override;
  bool IsFinished() const override { return true; }
  void Serialize(Archive& ar) override;
};

class WaitForConditionCmd final : public ICommand {
 public:
  ConditionList conditions;
  std::string internalId;
  void OnEnter(StateMachineContext&) override { conditionReached_ = false; }
  void Update(StateMachineContext&) override { conditionReached_ = conditionReached_ || conditions.Evaluate(); }
  bool IsFinished() const override { return conditionReached_; }
  void Serialize(Archive& ar) override;

 private:
  bool conditionReached_ = false;
};

}  // namespace morvane::foundation
