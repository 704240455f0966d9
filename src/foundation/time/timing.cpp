#include "foundation/time/timing.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/base/log.h"

namespace morvane::foundation {

static const Logger kLog("MorvaneTiming");

// ---- a duration

std::optional<MVTimeSpan> MVTimeSpan::FromText(std::string_view text) {
  MVTimeSpan span;
  size_t at = 0;
  while (at < text.size()) {
    int32_t number = 0;
    const size_t first = at;
    for (; at < text.size() && text[at] >= '0' && text[at] <= '9'; ++at) {
      if (number > 100'000'000) return {};
      number = number * 10 + (text[at] - '0');
    }
    if (at == first || at == text.size()) return {};
    switch (text[at++]) {
      case 'd': span.days = number; break;
      case 'h': span.hours = number; break;
      case 'm': span.minutes = number; break;
      case 's': span.seconds = number; break;
      default: return {};
    }
    if (at < text.size() && text[at++] != ' ') return {};
  }
  if (text.empty()) return {};
  return span;
}

TimeSpan MVTimeSpan::Timespan() const {
  return TimeSpan::FromSeconds(days * 86'400.0 + hours * 3'600.0 + minutes * 60.0 + seconds);
}

void MVTimeSpan::Serialize(Archive& ar) {
  if (const std::string* word = ar.Word()) {
    const std::optional<MVTimeSpan> span = FromText(*word);
    if (!span) return ar.Mistake("a time as in 2h 30m is expected");
    *this = *span;
    return;
  }
  ar("days", days);
  ar("hours", hours);
  ar("minutes", minutes);
  ar("seconds", seconds);
}

// ---- dates and week days

void MorvaneDate::Serialize(Archive& ar) {
  ar.OnlyVersion("com.morvanegames.customdatatypes.MorvaneDate");
  ar("day", day);
  ar("month", month);
  ar("year", year);
  if (ar.Reading() && ar.Ok() && !IsValid()) {
    kLog.Warn("Not a date: " + std::to_string(year) + "-" + std::to_string(month) + "-" + std::to_string(day));
  }
}

void MorvaneTimeframe::Serialize(Archive& ar) {
  ar.OnlyVersion("com.morvanegames.customdatatypes.MorvaneTimeframe");
  ar("isLocalTime", isLocalTime);
  ar("start", start);
  ar("end", end);
}

bool MorvaneWeekdays::IsActive(DayOfWeek day) const {
  switch (day) {
    case DayOfWeek::Monday: return mon;
    case DayOfWeek::Tuesday: return tue;
    case DayOfWeek::Wednesday: return wed;
    case DayOfWeek::Thursday: return thu;
    case DayOfWeek::Friday: return fri;
    case DayOfWeek::Saturday: return sat;
    case DayOfWeek::Sunday: return sun;
  }
  return false;
}

void MorvaneWeekdays::Serialize(Archive& ar) {
  ar.OnlyVersion("com.morvanegames.customdatatypes.MorvaneWeekdays");
  ar("mon", mon);
  ar("tue", tue);
  ar("wed", wed);
  ar("thu", thu);
  ar("fri", fri);
  ar("sat", sat);
  ar("sun", sun);
}

DateTime WeekDayTiming::GetEndDate(DateTime now) const {
  if (!IsActive(now)) return now;
  for (int i = 1; i <= 7; ++i) {
    const DateTime day = now.Date().AddDays(i);
    if (!IsActive(day)) return day;
  }
  throw std::logic_error("A week without an inactive day never ends");
}

// ---- repeating timings

bool MorvaneTiming::IsWithInStartAndEndDate(DateTime now) const {
  return timing != TimingType::Unknown && startDate.IsValid() && endDate.IsValid() && Start() <= now && now <= End();
}

int32_t MorvaneTiming::GetIntervalNumber(DateTime now) const {
  const auto days = static_cast<int32_t>((now.Date() - Start()).Ticks() / TimeSpan::kTicksPerDay);
  if (timing == TimingType::Week) return days / 7;
  return timing == TimingType::Interval ? days : 0;
}

bool MorvaneTiming::IsWithinInterval(DateTime now) const {
  return (timing == TimingType::Interval || timing == TimingType::Week) && GetIntervalNumber(now) % Period() == 0;
}

bool MorvaneTiming::IsActive(DateTime now) const {
  if (!IsWithInStartAndEndDate(now)) return false;
  switch (timing) {
    case TimingType::Unknown: return false;
    case TimingType::TimeFrame: return true;
    case TimingType::Interval: return IsWithinInterval(now) || IsWithinDuration(now);
    case TimingType::Week: return IsWithinInterval(now) && weekDays.IsActive(now);
  }
  return false;
}

DateTime MorvaneTiming::GetLastStartDate(DateTime now) const {
  switch (timing) {
    case TimingType::Unknown: break;
    case TimingType::TimeFrame: return Start();
    case TimingType::Interval: return Start().AddDays(GetIntervalNumber(now) / Period() * Period());
    case TimingType::Week:
      for (int i = 1; i <= 7; ++i) {
        const DateTime day = now.Date().AddDays(-i);
        if (!IsActive(day)) return day.AddDays(1);
      }
      return Start().AddDays(-7 * (GetIntervalNumber(now) % Period()));
  }
  return {};
}

bool MorvaneTiming::IsWithinDuration(DateTime now) const {
  if (timing == TimingType::Interval) return now < GetLastStartDate(now).AddDays(duration);
  return timing == TimingType::TimeFrame && now < GetLastStartDate(now).Date().AddDays(duration);
}

DateTime MorvaneTiming::AddInterval(DateTime date, int32_t count) const {
  if (timing == TimingType::Interval) return date.AddDays(count);
  return timing == TimingType::Week ? date.AddDays(int64_t{7} * count) : DateTime();
}

DateTime MorvaneTiming::GetNextEndDate(DateTime now) const {
  switch (timing) {
    case TimingType::Unknown: break;
    case TimingType::TimeFrame: return End();
    case TimingType::Interval: return std::min(GetLastStartDate(now).AddDays(duration), End());
    case TimingType::Week:
      for (int i = 1; i <= 7; ++i) {
        const DateTime day = now.Date().AddDays(i);
        if (day >= End()) break;
        if (!IsActive(day)) return day;
      }
      return End();
  }
  return {};
}

void MorvaneTiming::Serialize(Archive& ar) {
  ar.OnlyVersion("com.morvanegames.customdatatypes.MorvaneTiming");
  ar("timing", timing);
  ar("interval", interval);
  ar("duration", duration);
  ar("startDate", startDate);
  ar("endDate", endDate);
  ar("weekDays", weekDays);
  ar("isLocalTime", isLocalTime);
}

}  // namespace morvane::foundation
