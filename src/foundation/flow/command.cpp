#include "foundation/flow/command.h"

#include <set>
#include <utility>

#include "foundation/base/log.h"

namespace morvane::foundation {

static const Logger kLog("Statemachine");

// A script that jumps back over commands which all finish at once would never end.
static constexpr int kMostCommandsPerUpdate = 10'000;

Kinds KindsOf(const ICommand*) {
  const ScriptClasses* classes = ScriptClasses::Instance();
  return classes ? classes->Commands() : Kinds();
}

// ---- a script as it is authored

Commands CommandList::GetCommandList() const {
  Commands commands;
  for (const StoredScript& stored : commands_) {
    commands.push_back(Unpack<ICommand>(stored, KindsOf(static_cast<const ICommand*>(nullptr)), "Command"));
  }
  return commands;
}

void CommandList::Serialize(Archive& ar) {
  if (ar.GetForm() != Archive::Form::Content) {
    if (ScriptVersion(ar, 1, "CommandList") > 0) ar("commands", commands_);
    return;
  }
  if (!ar.IsWritten()) return;
  Commands written;
  ar.Main("commands", written);
  commands_.clear();
  for (const auto& command : written) {
    commands_.push_back(command ? Pack(*command, KindsOf(command.get()), "Command") : StoredScript());
  }
}

void CommandList::Check(Problems& problems) const {
  const Commands commands = GetCommandList();
  std::set<std::string> labels;
  for (const auto& command : commands) {
    const auto* label = dynamic_cast<const LabelCmd*>(command.get());
    if (label && !labels.insert(label->name).second) {
      problems.Add("commands", "Duplicate Label in CommandList: " + label->name);
    }
  }
  std::set<std::string> passed;
  for (const auto& command : commands) {
    if (const auto* label = dynamic_cast<const LabelCmd*>(command.get())) passed.insert(label->name);
    const auto* jump = dynamic_cast<const JumpCmd*>(command.get());
    if (!jump || passed.contains(jump->name)) continue;
    problems.Add("commands", labels.contains(jump->name) ? "JumpCmd references a label further down: " + jump->name
                                                         : "JumpCmd references unknown label: " + jump->name);
  }
}

// ---- running it

void StateMachineContext::RegisterLabel(const std::string& label) { jumpIndices_[label] = stateMachine.CommandIndex(); }

void StateMachineContext::Jump(const std::string& label) {
  const auto found = jumpIndices_.find(label);
  if (found == jumpIndices_.end()) return kLog.Error("Unknown jump label: " + label);
  nextJumpIdx_ = found->second;
}

StateMachine::StateMachine(Commands commands) : commands_(std::move(commands)) { MoveTo(0); }

void StateMachine::Update() {
  for (int i = 0; i < kMostCommandsPerUpdate; ++i) {
    if (IsFinished()) return;
    ICommand& command = *commands_[static_cast<size_t>(idx_)];
    command.Update(ctx_);
    if (!command.IsFinished()) return;
    MoveTo(ctx_.TakeJump().value_or(idx_ + 1));
  }
  kLog.Error("A script runs in a circle without waiting");
}

void StateMachine::MoveTo(int32_t index) {
  const auto count = static_cast<int32_t>(commands_.size());
  if (idx_ >= 0 && idx_ < count) commands_[static_cast<size_t>(idx_)]->OnExit(ctx_);
  while (index < count && !commands_[static_cast<size_t>(index)]) ++index;  // could not be decoded
  idx_ = index;
  if (index < count) commands_[static_cast<size_t>(index)]->OnEnter(ctx_);
}

// ---- commands

void LabelCmd::Serialize(Archive& ar) {
  if (ScriptVersion(ar, 1, "LabelCmd") > 0) ar.Main("name", name);
}

void JumpCmd::Update(StateMachineContext& ctx) {
  if (conditions.Evaluate()) ctx.Jump(name);
}

void JumpCmd::Serialize(Archive& ar) {
  const int32_t version = ScriptVersion(ar, 3, "JumpCmd");
  if (version >= 3) SerializeInternalId(ar, internalId);
  if (version >= 1) ar.Main("name", name);
  if (version >= 2) ar("conditions", conditions);
}

void WaitForConditionCmd::Serialize(Archive& ar) {
  if (ScriptVersion(ar, 1, "WaitForConditionCmd") == 0) return;
  SerializeInternalId(ar, internalId);
  ar.Main("conditions", conditions);
}

}  // namespace morvane::foundation
