#pragma once
// All clocks behind one interface, so that tests can set them.
#include "foundation/base/one.h"
#include "foundation/time/date_time.h"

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

}  // namespace morvane::foundation
