#include "foundation/flow/routine.h"

#include <algorithm>
#include <string>

#include "foundation/base/log.h"

namespace morvane::foundation {

static const Logger kLog("Routine");

struct RunningRoutine {
  RoutineOwner* owner;  // null once it is destroyed
  Routine root;
  Routine::Handle top;  // the innermost one, which runs next
  RoutineWait wait;
  bool stopped = false;
  bool running = false;

  bool CanRun() const { return !stopped && owner; }
};

void Routine::await_suspend(Handle parent) {
  promise_type& promise = handle_.promise();
  promise.parent = parent;
  promise.run = parent.promise().run;
  promise.run->top = handle_;
}

void RoutineWait::await_suspend(Routine::Handle routine) const { routine.promise().run->wait = *this; }

void RoutineId::Stop() {
  if (const auto run = run_.lock()) run->stopped = true;
}
bool RoutineId::Runs() const {
  const auto run = run_.lock();
  return run && !run->stopped;
}

RoutineOwner::~RoutineOwner() { StopRoutines(); }
void RoutineOwner::StopRoutines() {
  if (loop_) loop_->Stop(*this);
}
RoutineId RoutineOwner::Run(Routine routine) {
  RoutineLoop* loop = GetRoutineLoop();
  if (!loop || !CanRunRoutines()) {
    kLog.Error("A routine needs an owner that is alive and active");
    return {};
  }
  loop_ = loop;
  return loop->Start(*this, std::move(routine));
}

RoutineLoop::~RoutineLoop() {
  for (const auto& run : runs_) {
    if (run->owner) run->owner->loop_ = nullptr;
  }
}

RoutineId RoutineLoop::Start(RoutineOwner& owner, Routine routine) {
  const Routine::Handle top = routine.handle_;
  const auto run = std::make_shared<RunningRoutine>(RunningRoutine{&owner, std::move(routine), top, {}});
  top.promise().run = run.get();
  runs_.push_back(run);
  RoutineId id;
  id.run_ = run;
  Advance(*run);
  return id;
}

void RoutineLoop::Stop(const RoutineOwner& owner) {
  for (const auto& run : runs_) {
    if (run->owner != &owner) continue;
    run->stopped = true;
    run->owner = nullptr;
  }
}

void RoutineLoop::Step(float gameTime) { StepAll(gameTime, false); }
void RoutineLoop::StepEndOfFrame() { StepAll(0, true); }

void RoutineLoop::StepAll(float gameTime, bool endOfFrame) {
  const size_t count = runs_.size();  // those that begin meanwhile have run already
  for (size_t i = 0; i < count && i < runs_.size(); ++i) {
    const std::shared_ptr<RunningRoutine> run = runs_[i];
    RoutineWait& wait = run->wait;
    if (run->stopped || run->running || (wait.kind == RoutineWait::Kind::EndOfFrame) != endOfFrame) continue;
    if (wait.kind == RoutineWait::Kind::Seconds && (wait.seconds -= gameTime) > 0) continue;
    Advance(*run);
  }
}

// Runs until the routine waits. Before each stretch the owner is tested, so that no routine has to ask.
void RoutineLoop::Advance(RunningRoutine& run) {
  if (run.running) return;
  run.running = true;
  const auto guarded = [](auto work) {
    try {
      work();
    } catch (const std::exception& e) {
      kLog.Error(std::string("A routine failed: ") + e.what());
      return false;
    }
    return true;
  };
  while (run.CanRun() && run.owner->CanRunRoutines()) {
    if (run.wait.kind == RoutineWait::Kind::Test) {
      bool ready = false;
      if (!guarded([&] { ready = run.wait.test(run.wait.data); })) run.stopped = true;
      if (!ready || run.stopped) break;
      if (!run.CanRun()) break;
    }
    run.wait = {};
    const Routine::Handle at = run.top;
    at.resume();
    if (at.done()) {
      if (at.promise().parent) {
        run.top = at.promise().parent;
        continue;
      }
      if (at.promise().error) guarded([&] { std::rethrow_exception(at.promise().error); });
      run.stopped = true;
    } else if (run.top == at && run.wait.kind != RoutineWait::Kind::Test) {
      break;  // it waits; otherwise a nested routine begins, or a test that may hold at once
    }
  }
  run.running = false;
}

void RoutineLoop::Sweep() {
  std::vector<std::shared_ptr<RunningRoutine>> ended;  // freed last: what they hold may run others
  for (auto& run : runs_) {
    if (run->stopped && !run->running) ended.push_back(std::move(run));
  }
  std::erase(runs_, nullptr);
}

}  // namespace morvane::foundation
