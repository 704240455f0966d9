#pragma once
// Days as the player's calendar counts them.
#include "foundation/time/date_time.h"

namespace morvane::rules {

// In UTC. Where a change of the clocks skips midnight, the day begins with its first instant.
inline DateTime StartOfLocalDay(DateTime utcNow) {
  const DateTime midnight = utcNow.ToLocal().Date();
  const DateTime start = midnight.ToUtc();
  return start.ToLocal() < midnight ? start + (midnight - start.ToLocal()) : start;
}

}  // namespace morvane::rules
