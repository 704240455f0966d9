#pragma once
// Routines: work that waits across frames and reads from top to bottom.
//
//   Routine RewardScreen::ShowAll(std::vector<Reward> rewards) {
//     for (const Reward& r : rewards) { AddCard(r); co_await Seconds(0.35f); }
//     co_await Until([this] { return tapped; });
//     co_await FadeOut();                // another routine; its exception arrives here
//   }
//   Run(ShowAll(rewards));               // the first stretch runs inside this call
//
// A routine belongs to an owner and ends with it, also when the owner goes inactive: after every `co_await` the owner
// is alive and active. Beside `co_await` stand only names, calls, literals and lambdas with [this] or [&]: g++ 12 makes
// wrong code of the rest.
#include <coroutine>
#include <exception>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

class RoutineLoop;
class RoutineOwner;
struct RunningRoutine;

class [[nodiscard]] Routine {
 public:
  struct promise_type {
    RunningRoutine* run = nullptr;
    std::coroutine_handle<promise_type> parent;
    std::exception_ptr error;
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }
    void return_void() {}
  };
  using Handle = std::coroutine_handle<promise_type>;

  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  // co_await Other(): it runs in the place of the one that waits for it.
  bool await_ready() const { return false; }
  void await_suspend(Handle parent);
  void await_resume() {
    if (handle_.promise().error) std::rethrow_exception(handle_.promise().error);
  }

 private:
  friend class RoutineLoop;
  explicit Routine(Handle handle) : handle_(handle) {}
  Handle handle_;
};

// What a routine waits for.
struct RoutineWait {
  enum class Kind : uint8_t { NextFrame, Seconds, EndOfFrame, Test };
  Kind kind = Kind::NextFrame;
  float seconds = 0;
  bool (*test)(void*) = nullptr;
  void* data = nullptr;

  bool await_ready() const { return false; }
  void await_suspend(Routine::Handle routine) const;
  void await_resume() const {}
};
inline RoutineWait NextFrame() { return {}; }
inline RoutineWait Seconds(float gameTime) { return {.kind = RoutineWait::Kind::Seconds, .seconds = gameTime}; }
inline RoutineWait EndOfFrame() { return {.kind = RoutineWait::Kind::EndOfFrame}; }

// The test lives in the waiting routine. It may hold only references and numbers: g++ 12 destroys it twice.
template <class Test>
requires std::is_trivially_destructible_v<Test>
class Until {
 public:
  explicit Until(Test test) : test_(test) {}
  bool await_ready() const { return false; }
  void await_suspend(Routine::Handle routine) {
    RoutineWait wait;
    wait.kind = RoutineWait::Kind::Test;
    wait.test = [](void* test) { return static_cast<bool>((*static_cast<Test*>(test))()); };
    wait.data = &test_;
    wait.await_suspend(routine);
  }
  void await_resume() const {}

 private:
  Test test_;
};

// Stops a routine, or asks whether it still runs.
class RoutineId {
 public:
  void Stop();
  bool Runs() const;

 private:
  friend class RoutineLoop;
  std::weak_ptr<RunningRoutine> run_;
};

// Base of everything that runs routines.
class RoutineOwner {
 public:
  RoutineOwner() = default;
  RoutineOwner(const RoutineOwner&) = delete;
  RoutineOwner& operator=(const RoutineOwner&) = delete;
  virtual ~RoutineOwner();

  // Refuses and logs when the owner cannot run.
  RoutineId Run(Routine routine);
  void StopRoutines();

 protected:
  virtual bool CanRunRoutines() const { return true; }  // alive and active
  virtual RoutineLoop* GetRoutineLoop() const = 0;

 private:
  friend class RoutineLoop;
  RoutineLoop* loop_ = nullptr;  // where it has routines
};

// Resumes the routines. The engine's world has one, and a test makes its own.
class RoutineLoop {
 public:
  RoutineLoop() = default;
  RoutineLoop(const RoutineLoop&) = delete;
  RoutineLoop& operator=(const RoutineLoop&) = delete;
  ~RoutineLoop();

  void Step(float gameTime);  // those that wait for a frame, a time or a test
  void StepEndOfFrame();      // those that wait for the end of the frame
  void Sweep();               // frees what has ended; never called from inside a routine
  bool Empty() const { return runs_.empty(); }

 private:
  friend class RoutineOwner;
  RoutineId Start(RoutineOwner& owner, Routine routine);
  void Stop(const RoutineOwner& owner);
  void StepAll(float gameTime, bool endOfFrame);
  void Advance(RunningRoutine& run);

  std::vector<std::shared_ptr<RunningRoutine>> runs_;
};

// A routine may refer to its owner alone: what other references and captures lead to may be gone when it goes on.
// `sizeof` turns away lambdas, whose type is still incomplete here.
template <class T>
concept OwnsRoutines = requires {
  sizeof(std::remove_cvref_t<T>);
}
&&std::is_base_of_v<RoutineOwner, std::remove_cvref_t<T>>;

}  // namespace morvane::foundation

template <class First, class... More>
struct std::coroutine_traits<morvane::foundation::Routine, First, More...> {
  static_assert(!std::is_reference_v<First> || morvane::foundation::OwnsRoutines<First>,
                "a routine is a member of its owner or a free function, never a lambda");
  static_assert((!std::is_reference_v<More> && ...), "a routine takes its parameters by value");
  using promise_type = morvane::foundation::Routine::promise_type;
};
