#include "foundation/flow/time_conditions.h"

#include "foundation/flow/stored_version.h"
#include "foundation/ports.h"
#include "foundation/time/clock.h"

namespace morvane::foundation {

static DateTime LocalNow() { return Clock::Instance()->LocalNow(); }

// ---- the calendar

bool BetweenDate::Evaluate() {
  const DateTime::Calendar now = LocalNow().GetCalendar();
  const std::pair today(now.month, now.day);
  return std::pair(fromMonth, fromDay) <= today && today <= std::pair(toMonth, toDay);
}

TimeSpan BetweenDate::GetDuration(DateTime now) const {
  return DateTime::FromDate(now.GetCalendar().year, toMonth, toDay, now.GetKind()).AddDays(1) - now;
}

DateTime BetweenDate::AsStartDateTime() const {
  return DateTime::FromDate(LocalNow().GetCalendar().year, fromMonth, fromDay, DateTime::Kind::Local);
}

void BetweenDate::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("fromMonth", fromMonth);
  ar("fromDay", fromDay);
  ar("toMonth", toMonth);
  ar("toDay", toDay);
}

// ---- the server

bool ServerConfigBooleanCondition::Evaluate() { return Eval(comp, RemoteValue(configId, defaultValue)); }

void ServerConfigBooleanCondition::Serialize(Archive& ar) {
  const int32_t version = StoredVersion(ar, 2);
  if (version != 1 && version != 2) return;
  ar.Main("configId", configId);
  ar("comp", comp);
  if (version == 2) ar("defaultValue", defaultValue);
}

static MorvaneTiming TimingOf(const std::string& key) {
  return RemoteValue(key, MorvaneTiming{.timing = MorvaneTiming::TimingType::Unknown});
}

bool ServerConfigTimingV2Condition::Evaluate() { return TimingOf(configId).IsActive(LocalNow()); }

TimeSpan ServerConfigTimingV2Condition::GetDuration(DateTime now) const {
  const MorvaneTiming timing = TimingOf(configId);
  return timing.timing == MorvaneTiming::TimingType::Unknown ? TimeSpan() : timing.GetNextEndDate(now) - now;
}

void ServerConfigTimingV2Condition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("configId", configId);
}

}  // namespace morvane::foundation
