#include "ui/screens/screen_events.h"

#include "foundation/base/random.h"

namespace morvane::ui {

std::vector<ScreenTimingEntry> ScreenControllerEvents::GetAllScreenTimings() const {
  std::vector<ScreenTimingEntry> all;
  for (const auto& [id, timing] : open_) all.push_back(timing);
  return all;
}

void ScreenControllerEvents::NotifyPush(const std::string& screenId) {
  if (!open_.contains(screenId)) {
    open_[screenId] = {screenId, Random::Instance() ? Random::Instance()->Guid() : std::string()};
  }
  ScreenPushed(screenId);
}

void ScreenControllerEvents::NotifyPop(const std::string& screenId) {
  ScreenPopped(screenId);
  auto timing = open_.extract(screenId);
  if (timing) ScreenTiming(timing.mapped());
}

void ScreenControllerEvents::Step(float seconds) {
  for (auto& [id, timing] : open_) timing.duration += seconds;
}

}  // namespace morvane::ui
