#pragma once
// Behaviour over many frames: a machine is in one state at a time, and every state works on the same context.
//
//   machine.SwitchState(std::make_shared<WispBrainState>());
//   machine.OnUpdate();                                        // once a frame
//
// A state may switch its own machine at any moment; it lives until its call returns.
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

template <class T>
class FiniteStateMachine;

template <class T>
class FiniteState {
 public:
  virtual ~FiniteState() = default;
  virtual void BeginState() {}
  virtual void EndState() {}
  virtual void OnUpdate() {}

  // Set before the state begins. A state that its owner drives itself, as the camera does, has no machine.
  T* context = nullptr;
  FiniteStateMachine<T>* machine = nullptr;
};

template <class T>
class FiniteStateMachine {
 public:
  using State = std::shared_ptr<FiniteState<T>>;

  explicit FiniteStateMachine(T& context) : context_(context) {}

  const State& CurrentState() const { return current_; }

  // Ends the current state, then begins the next one; none stops the machine.
  void SwitchState(State next) {
    const State last = std::exchange(current_, next);
    if (next) {
      next->machine = this;
      next->context = &context_;
    }
    if (last) last->EndState();
    if (next && next == current_) next->BeginState();  // the end of the last one may have led elsewhere
  }

  void OnUpdate() {
    if (const State state = current_) state->OnUpdate();
  }

 private:
  T& context_;
  State current_;
};

// A state that is done at some point.
template <class T>
class TaskState : public FiniteState<T> {
 public:
  virtual bool SuccessCondition() = 0;
};

// Calls one function, in its first update.
template <class T>
class LogicTask final : public TaskState<T> {
 public:
  explicit LogicTask(std::function<void(T&)> call) : call_(std::move(call)) {}
  void OnUpdate() override {
    call_(*this->context);
    done_ = true;
  }
  bool SuccessCondition() override { return done_; }

 private:
  std::function<void(T&)> call_;
  bool done_ = false;
};

// One task after the other. When a task is done, the next one begins in the same frame. A sequence runs once.
template <class T>
class SequenceTask : public TaskState<T> {
 public:
  void AddTask(std::unique_ptr<TaskState<T>> task) { tasks_.push_back(std::move(task)); }
  void AddTask(std::function<void(T&)> call) { AddTask(std::make_unique<LogicTask<T>>(std::move(call))); }

  void BeginState() override {
    running_ = true;
    BeginTask();
  }
  void EndState() override {
    running_ = false;
    if (!SuccessCondition()) tasks_[at_]->EndState();
  }
  void OnUpdate() override {
    if (SuccessCondition()) return;
    TaskState<T>& task = *tasks_[at_];
    task.OnUpdate();
    if (!running_ || !task.SuccessCondition()) return;  // the task may have left the sequence
    ++at_;
    task.EndState();
    if (running_) BeginTask();
  }
  bool SuccessCondition() override { return at_ >= tasks_.size(); }

 private:
  void BeginTask() {
    if (SuccessCondition()) return;
    tasks_[at_]->context = this->context;
    tasks_[at_]->machine = this->machine;
    tasks_[at_]->BeginState();
  }

  std::vector<std::unique_ptr<TaskState<T>>> tasks_;
  size_t at_ = 0;
  bool running_ = false;
};

}  // namespace morvane::foundation
