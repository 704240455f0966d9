#pragma once
// Up to when a dungeon has earned, and what the player is still to get for the time that he was away. Each second is
// counted once, also when the clock is turned back by less than a day. A clock that is turned back further was wrong
// before, and time counts anew.
#include <optional>

#include "foundation/time/date_time.h"

namespace morvane::rules {

// Stored times end in 2038.
bool CanBeStored(DateTime time);

struct OfflineIncome {
  TimeSpan idleTime;
  TimeSpan maxIdleTime;
  double reward = 0;
};

class TimeAway {
 public:
  TimeAway() = default;  // nobody is in the dungeon, or it belongs to a game that was replaced
  explicit TimeAway(DateTime leaveTime) : countedUntil_(leaveTime) {}

  // ---- counting
  // The player comes, or comes back. Answers since when he was away; none if he just left, or `now` cannot be stored.
  std::optional<DateTime> Return(DateTime now);
  bool HasArrived() const { return hasArrived_; }
  // Nobody has counted the last while: the window was minimised, or the computer slept.
  bool WasAway(DateTime now) const;
  void Stay(DateTime now);  // the dungeon earns before his eyes

  // ---- paying
  void Owe(const OfflineIncome& more);
  const std::optional<OfflineIncome>& Owed() const { return owed_; }
  // The player is asked whether to double what is owed, and what comes until he answers. If he says yes, all of it is
  // owed once more.
  void Ask() { asked_ = owed_; }
  const std::optional<OfflineIncome>& Asked() const { return asked_; }
  double AlreadyPaid() const;  // of that, because he left or was silent
  void Answer(bool isDoubled);
  void MarkPaid() { owed_.reset(); }

  // A save stamps the leave time with now, so it has to wait until all before is counted.
  bool AllowsSave(DateTime now) const { return hasArrived_ && !WasAway(now); }

 private:
  DateTime countedUntil_;
  bool hasArrived_ = false;
  std::optional<OfflineIncome> owed_, asked_;
};

}  // namespace morvane::rules
