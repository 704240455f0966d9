#pragma once
// A clock that moves only when it is told to: for tests, play texts and pictures.
#include "foundation/time/clock.h"

namespace morvane::foundation {

class ManualClock final : public Clock {
 public:
  explicit ManualClock(DateTime now = DateTime::FromDate(2024, 3, 1, DateTime::Kind::Utc)) : now_(now) {}
  DateTime UtcNow() const override { return now_; }
  double SteadySeconds() const override { return steady_; }
  void Advance(double seconds) {
    steady_ += seconds;
    now_ = now_ + TimeSpan::FromSeconds(seconds);
  }
  void SetUtc(DateTime now) { now_ = now; }  // as a player who turns the clock back

 private:
  DateTime now_;
  double steady_ = 0;
};

}  // namespace morvane::foundation
