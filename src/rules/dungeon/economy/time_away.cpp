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

void TimeAway::Stay(DateTime now) { countedUntil_ = std::max(countedUntil_, now); }

void TimeAway::Owe(const OfflineIncome& more) {
  if (!owed_) owed_.emplace();
  *owed_ = {owed_->idleTime + more.idleTime, more.maxIdleTime, owed_->reward + more.reward};
}

void TimeAway::Answer(bool isDoubled) {
  const double paid = std::exchange(paidWhileAsking_, 0);
  if (!std::exchange(isAsking_, false) || !isDoubled) return;
  Owe({.reward = paid + (owed_ ? owed_->reward : 0)});
}

void TimeAway::MarkPaid() {
  if (isAsking_) paidWhileAsking_ += owed_->reward;
  owed_.reset();
}

}  // namespace morvane::rules
