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

#include "foundation/base/signal.h"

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
  virtual void CheckTaskCondition() {}  // after each update; see `TaskState`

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
  const State& LastState() const { return last_; }
  Signal<const State&> OnStateChange;        // before the old one ends
  Signal<FiniteState<T>&> OnSubStateChange;  // a task of the current sequence has begun

  // Ends the current state, then begins the next one; none stops the machine.
  void SwitchState(State next) {
    const State last = last_ = std::exchange(current_, next);
    if (next) {
      next->machine = this;
      next->context = &context_;
    }
    OnStateChange(next);
    if (last) last->EndState();
    if (next && next == current_) next->BeginState();  // the end of the last one may have led elsewhere
  }

  void SwitchToLastState() { SwitchState(last_); }

  void OnUpdate() {
    if (const State state = current_) state->OnUpdate();
    if (const State state = current_) state->CheckTaskCondition();
  }

 private:
  T& context_;
  State current_, last_;
};

// A state that is done at some point, or fails.
template <class T>
class TaskState : public FiniteState<T> {
 public:
  virtual bool SuccessCondition() = 0;
  virtual bool FailCondition() { return false; }
  std::function<void(T&)> OnSuccess, OnFail;  // each is called once

  void CheckTaskCondition() final {
    if (OnSuccess && SuccessCondition()) std::exchange(OnSuccess, nullptr)(*this->context);
    if (OnFail && FailCondition()) std::exchange(OnFail, nullptr)(*this->context);
  }
};

// Calls one function, in its first update. When that throws, the task has failed, and the next update tries again.
template <class T>
class LogicTask final : public TaskState<T> {
 public:
  explicit LogicTask(std::function<void(T&)> call, bool catchException = false)
      : call_(std::move(call)), catchException_(catchException) {}
  void OnUpdate() override {
    try {
      if (call_) call_(*this->context);
      isDone_ = true;
    } catch (...) {
      failed_ = true;
      if (!catchException_) throw;
    }
  }
  bool SuccessCondition() override { return isDone_; }
  bool FailCondition() override { return failed_; }

 private:
  std::function<void(T&)> call_;
  bool catchException_;
  bool isDone_ = false, failed_ = false;
};

// One task after the other. When a task is done, the next one begins in the same frame; a failed task stays the current
// one. A sequence runs once.
template <class T>
class SequenceTask : public TaskState<T> {
 public:
  using Task = std::unique_ptr<TaskState<T>>;
  void AddTask(Task task) { tasks_.push_back(std::move(task)); }
  void AddTask(std::function<void(T&)> call) { AddTask(std::make_unique<LogicTask<T>>(std::move(call))); }
  void AddTaskAndDoNext(Task task) {
    tasks_.insert(tasks_.begin() + std::min(at_ + 1, tasks_.size()), std::move(task));
  }
  std::function<void(T&)> OnCancel;  // it is left before its last task is done

  void BeginState() override {
    running_ = true;
    BeginTask();
  }
  void EndState() override {
    running_ = false;
    if (SuccessCondition()) return;
    tasks_[at_]->EndState();
    if (OnCancel) OnCancel(*this->context);
  }
  void OnUpdate() override {
    if (SuccessCondition()) return;
    TaskState<T>& task = *tasks_[at_];
    task.OnUpdate();
    if (running_) task.CheckTaskCondition();
    if (!running_) return;  // the task may have left the sequence
    failed_ = failed_ || task.FailCondition();
    if (!task.SuccessCondition()) return;
    ++at_;
    task.EndState();
    if (running_) BeginTask();
  }
  bool SuccessCondition() override { return at_ >= tasks_.size(); }
  bool FailCondition() override { return failed_; }

 private:
  void BeginTask() {
    if (SuccessCondition()) return;
    TaskState<T>& task = *tasks_[at_];
    task.context = this->context;
    task.machine = this->machine;
    task.BeginState();
    if (running_ && this->machine) this->machine->OnSubStateChange(task);
  }

  std::vector<Task> tasks_;
  size_t at_ = 0;
  bool running_ = false, failed_ = false;
};

}  // namespace morvane::foundation
