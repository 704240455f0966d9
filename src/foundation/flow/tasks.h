#pragma once
// Ready-made states for a `FiniteStateMachine`: waiting for something, and choosing what comes next.
#include "foundation/flow/state_machine.h"

namespace morvane::foundation {

// A test that is left out never holds.
template <class T>
class WaitForCondition final : public TaskState<T> {
 public:
  using Test = std::function<bool(T&)>;
  explicit WaitForCondition(Test success, Test fail = nullptr) : success_(std::move(success)), fail_(std::move(fail)) {}
  bool SuccessCondition() override { return success_ && success_(*this->context); }
  bool FailCondition() override { return fail_ && fail_(*this->context); }

 private:
  Test success_, fail_;
};

// Switches its machine to the first state that one of its selectors offers.
template <class T>
class SelectorState final : public FiniteState<T> {
 public:
  using Selector = std::function<std::shared_ptr<FiniteState<T>>(T&)>;
  void AddCondition(Selector selector) { selections_.push_back(std::move(selector)); }

  void OnUpdate() override {
    for (const Selector& selector : selections_) {
      if (auto next = selector(*this->context)) return this->machine->SwitchState(std::move(next));
    }
  }

 private:
  std::vector<Selector> selections_;
};

}  // namespace morvane::foundation
