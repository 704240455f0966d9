#include "foundation/time/clock.h"

#include <chrono>
#include <ctime>

namespace morvane::foundation {

DateTime SystemClock::UtcNow() const {
  const auto since1970 = std::chrono::system_clock::now().time_since_epoch();
  const auto nanoseconds = std::chrono::duration_cast<std::chrono::nanoseconds>(since1970).count();
  return FromUnixtime(0) + TimeSpan::FromTicks(nanoseconds / 100);
}

double SystemClock::SteadySeconds() const {
  std::timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);  // std::steady_clock stands still while the computer sleeps
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

}  // namespace morvane::foundation
