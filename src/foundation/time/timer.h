#pragma once
// Calls that come with the next frame, with every frame, or at a later time.
//
//   refresh_ = Timer::Instance()->NextFrame.ConnectOnce<&Screen::Refresh>(this);
//   step_ = Timer::Instance()->EveryFrame.Connect([this] { Step(); });
//   Timer::Instance()->ScheduleCallback(TimeSpan::FromSeconds(2), [id] { Unhighlight(id); });
//
// A call that fails is logged, and the others go on.
#include <functional>
#include <vector>

#include "foundation/base/signal.h"
#include "foundation/time/clock.h"

namespace morvane::foundation {

class Timer : public One<Timer> {
 public:
  explicit Timer(const Clock& clock) : clock_(clock) {}

  Signal<> NextFrame;  // empties itself when it calls
  Signal<> EveryFrame{Signal<>::Newcomers::Join};

  // Follows the UTC clock, however fast the game runs. Cannot be taken back, so capture ids and values, no objects.
  void ScheduleCallback(TimeSpan delay, std::function<void()> call);

  void Step();  // once a frame

 private:
  struct Entry {
    DateTime due;
    std::function<void()> call;
  };
  const Clock& clock_;
  std::vector<Entry> scheduled_;  // the next one first
};

// Sums up seconds until there are more than `maxTimer`. Goes on counting, and reporting, until it is reset or dropped.
class ChargingTimer {
 public:
  explicit ChargingTimer(float maxTimer) : maxTimer_(maxTimer) {}

  Signal<ChargingTimer&> Done;

  bool Update(float seconds);  // true when it is done; a listener may have destroyed the timer then
  void Reset() { timer_ = 0; }
  float GetFill() const { return maxTimer_ > 0 ? timer_ / maxTimer_ : 1; }  // above 1 once it is done

 private:
  float timer_ = 0;
  float maxTimer_;
};

}  // namespace morvane::foundation
