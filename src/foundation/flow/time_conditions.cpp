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

// A time frame with a date that does not exist counts as missing.
static const MorvaneTimeframe* FindFrame(const std::string& key) {
  const auto* frame = FindRemoteValue<MorvaneTimeframe>(key);
  return frame && frame->start.IsValid() && frame->end.IsValid() ? frame : nullptr;
}
static DateTime Midnight(const MorvaneTimeframe& frame, const MorvaneDate& day) {
  return frame.isLocalTime ? day.AsLocalTime() : day.AsUTC();
}
static DateTime EndOf(const MorvaneTimeframe& frame) { return Midnight(frame, frame.end).AddDays(1); }

bool ServerConfigTimeframeCondition::Evaluate() {
  const MorvaneTimeframe* frame = FindFrame(configId);
  if (!frame) return false;
  const DateTime now = frame->isLocalTime ? LocalNow() : Clock::Instance()->UtcNow();
  return Midnight(*frame, frame->start) <= now && now <= EndOf(*frame);
}

TimeSpan ServerConfigTimeframeCondition::GetDuration(DateTime now) const {
  const MorvaneTimeframe* frame = FindFrame(configId);
  return frame ? EndOf(*frame) - now : TimeSpan();
}

DateTime ServerConfigTimeframeCondition::AsStartDateTime() const {
  const MorvaneTimeframe* frame = FindFrame(configId);
  return frame ? frame->start.AsLocalTime() : DateTime();
}

void ServerConfigTimeframeCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("configId", configId);
}

bool ServerConfigTimingV2Condition::Evaluate() {
  const auto* timing = FindRemoteValue<MorvaneTiming>(configId);
  return timing && timing->IsActive(LocalNow());
}

TimeSpan ServerConfigTimingV2Condition::GetDuration(DateTime now) const {
  const auto* timing = FindRemoteValue<MorvaneTiming>(configId);
  return timing ? timing->GetNextEndDate(now) - now : TimeSpan();
}

void ServerConfigTimingV2Condition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("configId", configId);
}

}  // namespace morvane::foundation
