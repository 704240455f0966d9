#pragma once
// Commands that say which buttons the player may press, point at them, and wait for him.
#include "foundation/base/signal.h"
#include "tutorial/commands/command.h"

namespace morvane::tutorial {

// What these two set stays until a later command takes it back.
class BlockButtonCmd final : public InstantCommand, public NamesParts {
 public:
  bool ignoreBackButton = false;
  std::vector<std::string> interfaceIds;  // that may still be pressed
  void Update(StateMachineContext&) override { BlockAllBut(interfaceIds, ignoreBackButton); }
  std::vector<std::string> InterfaceIds() const override { return interfaceIds; }
  void Serialize(Archive& ar) override;
};
class HighlightUICmd final : public InstantCommand, public NamesParts {
 public:
  std::string interfaceId;
  void Update(StateMachineContext&) override;
  std::vector<std::string> InterfaceIds() const override { return {interfaceId}; }
  void Serialize(Archive& ar) override;
};

class UnblockButtonCmd final : public InstantCommand {
 public:
  void Update(StateMachineContext&) override { Unblock(); }
  void Serialize(Archive& ar) override;
};
class UnhighlightUICmd final : public InstantCommand, public NamesParts {
 public:
  std::string interfaceId;
  void Update(StateMachineContext&) override;
  std::vector<std::string> InterfaceIds() const override { return {interfaceId}; }
  void Serialize(Archive& ar) override;
};

// Only waits.
class WaitForButtonCmd final : public ICommand, public NamesParts {
 public:
  std::string interfaceId;
  void OnEnter(StateMachineContext&) override;
  void OnExit(StateMachineContext&) override { clicked_.End(); }
  bool IsFinished() const override { return isPressed_; }
  std::vector<std::string> InterfaceIds() const override { return {interfaceId}; }
  void Serialize(Archive& ar) override;

 private:
  bool isPressed_ = false;
  Connection clicked_;
};

// The player can press nothing but these, until he has pressed one of them.
class BlockHighlightWaitButtonCmd final : public ICommand, public NamesParts {
 public:
  bool ignoreBackButton = false;
  std::vector<std::string> interfaceIds;
  void OnEnter(StateMachineContext&) override;
  void OnExit(StateMachineContext&) override;
  bool IsFinished() const override { return isPressed_; }
  std::vector<std::string> InterfaceIds() const override { return interfaceIds; }
  void Serialize(Archive& ar) override;

 private:
  bool isPressed_ = false;
  Connection clicked_;
};

}  // namespace morvane::tutorial
