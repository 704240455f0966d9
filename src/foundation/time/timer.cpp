#include "foundation/time/timer.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "foundation/base/log.h"

namespace morvane::foundation {

static const Logger kLog("Timer");

static void CallGuarded(const std::function<void()>& call) {
  try {
    call();
  } catch (const std::exception& e) { kLog.Error(std::string("A callback failed: ") + e.what()); }
}

void Timer::ScheduleCallback(TimeSpan delay, std::function<void()> call) {
  const DateTime due = clock_.UtcNow() + delay;
  const auto later = std::ranges::upper_bound(scheduled_, due, {}, &Entry::due);
  scheduled_.insert(later, {due, std::move(call)});
}

void Timer::Step() {
  // What is called now may ask for the next frame again.
  const Signal<> next = std::exchange(NextFrame, Signal<>());
  next.CallEach(CallGuarded);
  EveryFrame.CallEach(CallGuarded);

  const auto firstLater = std::ranges::upper_bound(scheduled_, clock_.UtcNow(), {}, &Entry::due);
  if (firstLater == scheduled_.begin()) return;
  const std::vector<Entry> due(std::make_move_iterator(scheduled_.begin()), std::make_move_iterator(firstLater));
  scheduled_.erase(scheduled_.begin(), firstLater);
  for (const Entry& entry : due) CallGuarded(entry.call);
}

bool ChargingTimer::Update(float seconds) {
  timer_ += seconds;
  if (timer_ <= maxTimer_) return false;
  Done(*this);
  return true;
}

}  // namespace morvane::foundation
