#pragma once
// What takes time in a battle (a cast, a shot, an effect) is written from top to bottom:
//
//   Process HealAction::Cast(BattleSimulation& battle, BattleEntity& healer) const {
//     co_await Wait(castPoint);
//     Heal(battle, healer);
//     co_await Wait(castBackSwing);
//   }
//
// It never runs by itself: the simulation steps whatever is due next. Its first step follows its beginning as an event
// of its own, at the same instant. Whoever drops a process while it runs ends it at its next `co_await`.
#include <coroutine>
#include <cstdint>
#include <limits>
#include <utility>

#include "rules/battle/simulation/reused_memory.h"

namespace morvane::rules {

inline constexpr double kNever = std::numeric_limits<double>::infinity();

class [[nodiscard]] Process {
 public:
  struct promise_type {
    double due = 0;               // battle time of the next step
    const bool* until = nullptr;  // or as soon as this is true
    void (*onCancel)(const void*) = nullptr;
    const void* onCancelData = nullptr;
    int32_t holders = 0;
    bool isDone = false;  // the handle may not be asked while the process runs

    Process get_return_object() { return Process(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void unhandled_exception() {
      isDone = true;
      throw;  // to whoever steps the battle
    }
    void return_void() { isDone = true; }
    static void* operator new(size_t size) { return TakeMemory(size); }
    static void operator delete(void* frame, size_t size) { GiveBackMemory(frame, size); }
  };
  using Handle = std::coroutine_handle<promise_type>;

  Process() = default;
  Process(const Process& other) : Process(other.handle_) {}
  Process(Process&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  Process& operator=(Process other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Process() {
    if (handle_ && --handle_.promise().holders == 0) handle_.destroy();
  }
  explicit operator bool() const { return static_cast<bool>(handle_); }
  bool operator==(const Process& other) const { return handle_ == other.handle_; }

  void Begin(double now) { handle_.promise().due = now; }
  // `kNever` while there is nothing to do.
  double Due(double now) const {
    if (!handle_ || Done()) return kNever;
    const promise_type& promise = handle_.promise();
    if (promise.until) return *promise.until ? now : kNever;
    return promise.due;
  }
  bool Done() const { return handle_.promise().isDone; }
  // Keep a copy while it runs: it may lead to its own end.
  void Step(double now) const {
    handle_.promise().due = now;
    handle_.promise().until = nullptr;
    handle_.resume();
  }
  // Calls what the process gave to `IfCancelled`.
  void Cancel() const {
    if (Done()) return;
    if (const auto call = std::exchange(handle_.promise().onCancel, nullptr)) call(handle_.promise().onCancelData);
  }

 private:
  explicit Process(Handle handle) : handle_(handle) {
    if (handle_) ++handle_.promise().holders;
  }
  Handle handle_;
};

// co_await Wait(0.3): seconds of battle time.
struct Wait {
  explicit Wait(double battleTime) : seconds(battleTime) {}
  double seconds;
  bool await_ready() const { return false; }
  void await_suspend(Process::Handle process) const { process.promise().due += seconds; }
  void await_resume() const {}
};

// co_await WaitUntil(popped): a flag that lives as long as the process.
struct WaitUntil {
  explicit WaitUntil(const bool& isTrue) : flag(&isTrue) {}
  const bool* flag;
  bool await_ready() const { return false; }
  void await_suspend(Process::Handle process) const { process.promise().until = flag; }
  void await_resume() const {}
};

// co_await IfCancelled(release): takes no time. `release`, a variable of the process, is called when `Cancel` ends it.
template <class Call>
struct IfCancelled {
  explicit IfCancelled(const Call& release) : call(&release) {}
  explicit IfCancelled(Call&&) = delete;
  const Call* call;
  bool await_ready() const { return false; }
  bool await_suspend(Process::Handle process) const {
    process.promise().onCancel = [](const void* release) { (*static_cast<const Call*>(release))(); };
    process.promise().onCancelData = call;
    return false;
  }
  void await_resume() const {}
};

}  // namespace morvane::rules
