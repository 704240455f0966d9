#include "rules/dungeon/economy/time_away.h"

#include <algorithm>
#include <limits>

namespace morvane::rules {

static constexpr TimeSpan kShortestAbsence = TimeSpan::FromSeconds(10);

bool CanBeStored(DateTime time) { return ToUnixtime(time) < std::numeric_limits<int32_t>::max(); }

std::optional<DateTime> TimeAway::Return(DateTime now) {
  // A time that cannot be stored would be paid again at every start.
  const std::optional<DateTime> left = WasAway(now) && CanBeStored(now) ? std::optional(countedUntil_) : std::nullopt;
  hasArrived_ = true;
  Stay(now);
  return left;
}

bool TimeAway::WasAway(DateTime now) const { return now - countedUntil_ >= kShortestAbsence; }

void TimeAway::Stay(DateTime now) { countedUntil_ = std::max(NotFarAhead(countedUntil_, now), now); }

static OfflineIncome Sum(const OfflineIncome& before, const OfflineIncome& more) {
  return {before.idleTime + more.idleTime, more.maxIdleTime, before.reward + more.reward};
}

void TimeAway::Owe(const OfflineIncome& more) {
  owed_ = Sum(owed_.value_or(OfflineIncome{}), more);
  if (asked_) asked_ = Sum(*asked_, more);
}

double TimeAway::AlreadyPaid() const { return asked_ ? asked_->reward - owed_.value_or(OfflineIncome{}).reward : 0; }

void TimeAway::Answer(bool isDoubled) {
  const std::optional<OfflineIncome> asked = std::exchange(asked_, std::nullopt);
  if (asked && isDoubled) Owe({.reward = asked->reward});
}

}  // namespace morvane::rules
