#pragma once
// All clocks behind one interface, so that tests can set them.
#include "foundation/date_time.h"
#include "foundation/one.h"

namespace morvane::foundation {

// One object lives at a time: the system's clock in the game, a `ManualClock` in tests and in the play driver.
class Clock : public One<Clock> {
 public:
  virtual ~Clock() = default;
  virtual DateTime UtcNow() const = 0;
  // For intervals within one process: never set back, counts on while the computer sleeps.
  virtual double SteadySeconds() const = 0;
  DateTime LocalNow() const { return UtcNow().ToLocal(); }
};

class SystemClock final : public Clock {
 public:
  DateTime UtcNow() const override;
  double SteadySeconds() const override;
};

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
