#include "services/platform/delayed_calls.h"

namespace morvane::services {

DelayedCalls::DelayedCalls(Timer& timer, const Clock& clock)
    : clock_(clock), everyFrame_(timer.EveryFrame.Connect([this] { Step(); })) {}

void DelayedCalls::After(double seconds, std::function<void()> call) {
  waiting_.push_back({clock_.SteadySeconds() + seconds, std::move(call)});
}

// Calls that are added by a call wait for the next frame.
void DelayedCalls::Step() {
  std::vector<std::function<void()>> due;
  std::erase_if(waiting_, [&](Entry& entry) {
    if (entry.due > clock_.SteadySeconds()) return false;
    due.push_back(std::move(entry.call));
    return true;
  });
  for (const auto& call : due) call();
}

}  // namespace morvane::services
