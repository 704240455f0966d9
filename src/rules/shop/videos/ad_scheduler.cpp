#include "rules/shop/videos/ad_scheduler.h"

#include <algorithm>

#include "foundation/storage/record_file.h"
#include "foundation/text/time_format.h"

namespace morvane::rules {

// ---- today's count

static constexpr const char* kLimiterFile = "adBubbleLimiter.dat";

void AdBubbleWatchedCounter::Watched::Serialize(Archive& ar) {
  if (ar.Version(1, "AdBubbleWatchedCounter") == 0) return;
  ar("lastWatched", lastWatched);
  ar("count", count);
}

AdBubbleWatchedCounter::AdBubbleWatchedCounter(Files& files, const Clock& clock) : files_(files), clock_(clock) {
  if (!LoadRecord(files, kLimiterFile, watched_)) watched_ = {};
}

void AdBubbleWatchedCounter::IncreaseCount() {
  watched_ = {Today(), std::clamp(GetCount(), 0, INT32_MAX - 1) + 1};
  if (writing_.valid()) writing_.wait();
  writing_ = files_.Beside([&files = files_, watched = watched_] {
    SaveRecord(files, kLimiterFile, watched);
    return true;
  });
}

// ---- one bubble

static constexpr TimeSpan kRetry = TimeSpan::FromSeconds(1);

void AdScheduler::ScheduleNext(TimeSpan span) {
  state_ = State::Scheduled;
  schedule_ = clock_.SteadySeconds() + slowDown_.GetAdjustedTiming(span, watched_.GetCount()).TotalSeconds();
}

// Its time counts from now: it may have been due long ago, while the player was in a battle.
AdScheduler::Event AdScheduler::Offer(bool isAllowed) {
  if (!isAllowed) {
    ScheduleNext(kRetry);
    return Event::None;
  }
  state_ = State::Showing;
  schedule_ = clock_.SteadySeconds();
  return Event::Show;
}

AdScheduler::Event AdScheduler::TimeOut() {
  if (bubble_.noIgnore || -UntilSchedule() < bubble_.waitTime.Timespan()) return Event::None;
  ScheduleNextWaitTime();
  return Event::Hide;
}

void AdScheduler::Withdraw() {
  if (IsShowing()) ScheduleNext(kRetry);
}

void AdScheduler::ExtendSchedule(TimeSpan pause) {
  if (IsShowing()) schedule_ += pause.TotalSeconds();
}

// ---- all of them

AdScheduler& AdScheduleManager::GetScheduler(std::string_view id, const AdBubbleConfig& bubble,
                                             const AdSchedulerConfig& slowDown) {
  const auto found = std::ranges::find(schedulers_, id, &AdScheduler::id);
  if (found != schedulers_.end()) return *found;
  return schedulers_.emplace_back(std::string(id), bubble, slowDown, watched, clock_);
}

std::string AdScheduleManager::ToString() const {
  std::string lines;
  for (const AdScheduler& scheduler : schedulers_) {
    lines += scheduler.id + " " + TimespanToShortFormattedString(scheduler.UntilSchedule(), 2) + "\n";
  }
  return lines;
}

}  // namespace morvane::rules
