#pragma once
// Calls that come in a later frame, by the steady clock, and never after their owner has gone.
#include <functional>
#include <vector>

#include "foundation/time/timer.h"

namespace morvane::services {

class DelayedCalls {
 public:
  DelayedCalls(Timer& timer, const Clock& clock);
  void After(double seconds, std::function<void()> call);
  void Soon(std::function<void()> call) { After(0, std::move(call)); }

 private:
  struct Entry {
    double due;
    std::function<void()> call;
  };
  void Step();

  const Clock& clock_;
  std::vector<Entry> waiting_;
  Connection everyFrame_;
};

}  // namespace morvane::services
