#pragma once
// Which screens open and close, and how long they were open, for whoever reports it.
#include <map>
#include <string>
#include <vector>

#include "foundation/base/one.h"
#include "foundation/base/signal.h"

namespace morvane::ui {

struct ScreenTimingEntry {
  std::string name;
  std::string instanceId;
  float duration = 0;  // seconds of game time
};

class ScreenControllerEvents : public One<ScreenControllerEvents> {
 public:
  Signal<const std::string&> ScreenPushed;
  Signal<const std::string&> ScreenPopped;
  Signal<const ScreenTimingEntry&> ScreenTiming;  // when it was closed

  std::vector<ScreenTimingEntry> GetAllScreenTimings() const;  // of those that are open

  void NotifyPush(const std::string& screenId);
  void NotifyPop(const std::string& screenId);
  void Step(float seconds);

 private:
  std::map<std::string, ScreenTimingEntry> open_;
};

}  // namespace morvane::ui
