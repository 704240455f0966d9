#pragma once
// When bubbles come and go. Schedulers live as long as the process, so a bubble keeps its rhythm from scene to scene.
// They go by the steady clock, so they come even when the computer's clock is set back.
#include <deque>
#include <future>
#include <string>

#include "foundation/storage/files.h"
#include "foundation/time/clock.h"
#include "rules/shop/videos/ad_config.h"

namespace morvane::rules {

// How many bubbles have paid today, by the date in UTC. It has a small file of its own, on which no reward depends.
class AdBubbleWatchedCounter {
 public:
  AdBubbleWatchedCounter(Files& files, const Clock& clock);
  int32_t GetCount() const { return watched_.lastWatched == Today() ? watched_.count : 0; }
  void IncreaseCount();

 private:
  struct Watched {
    int32_t lastWatched = 0;  // its midnight, in unix seconds
    int32_t count = 0;
    void Serialize(Archive& ar);
  };
  int32_t Today() const { return ToUnixtime(clock_.UtcNow().Date()); }

  Files& files_;
  const Clock& clock_;
  Watched watched_;
  std::future<bool> writing_;
};

class AdScheduler {
 public:
  enum class State : int32_t { Disabled, Scheduled, Showing };
  enum class Event { None, Show, Hide };

  AdScheduler(std::string name, const AdBubbleConfig& bubble, const AdSchedulerConfig& slowDown,
              const AdBubbleWatchedCounter& watched, const Clock& clock)
      : id(std::move(name)), bubble_(bubble), slowDown_(slowDown), watched_(watched), clock_(clock) {}

  const std::string id;

  // Once a frame. `mayOffer` is only asked when the bubble is due.
  template <class Condition>
  Event Tick(Condition mayOffer) {
    if (state_ == State::Disabled) {
      ScheduleNext(bubble_.startOffset.Timespan());
      return Event::None;
    }
    if (state_ == State::Showing) return TimeOut();
    if (clock_.SteadySeconds() < schedule_) return Event::None;
    return Offer(mayOffer());
  }

  void ScheduleNextWaitTime() { ScheduleNext(bubble_.waitTime.Timespan()); }
  void Withdraw();                      // a bubble that is shown comes back as soon as it may
  void ExtendSchedule(TimeSpan pause);  // a bubble that is shown keeps the time that it had left
  bool IsShowing() const { return state_ == State::Showing; }
  TimeSpan UntilSchedule() const { return TimeSpan::FromSeconds(schedule_ - clock_.SteadySeconds()); }

 private:
  void ScheduleNext(TimeSpan span);
  Event Offer(bool isAllowed);
  Event TimeOut();

  const AdBubbleConfig& bubble_;
  const AdSchedulerConfig& slowDown_;
  const AdBubbleWatchedCounter& watched_;
  const Clock& clock_;
  State state_ = State::Disabled;
  double schedule_ = 0;  // when it is due; while it is shown, when it came
};

class AdScheduleManager : public One<AdScheduleManager> {
 public:
  AdScheduleManager(Files& files, const Clock& clock) : watched(files, clock), clock_(clock) {}

  AdBubbleWatchedCounter watched;

  // One that is there already keeps the times that it was made with.
  AdScheduler& GetScheduler(std::string_view id, const AdBubbleConfig& bubble, const AdSchedulerConfig& slowDown);
  std::string ToString() const;  // a line for each, for developers: "Cash 1m 30s"

 private:
  const Clock& clock_;
  std::deque<AdScheduler> schedulers_;
};

}  // namespace morvane::rules
