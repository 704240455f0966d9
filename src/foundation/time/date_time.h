#pragma once
// Points in time and spans, counted in ticks of 100 nanoseconds since the first of January of the year 1.
#include <compare>
#include <cstdint>

#include "foundation/base/to_int.h"

namespace morvane::foundation {

// Both types stop at their ends instead of running over, whatever a file or a server says.
class TimeSpan {
 public:
  static constexpr int64_t kTicksPerSecond = 10'000'000;
  static constexpr int64_t kTicksPerDay = 86'400 * kTicksPerSecond;
  static constexpr int64_t kMostTicks = 3'155'378'975'999'999'999;  // from the year 1 to the end of the year 9999

  constexpr TimeSpan() = default;
  static constexpr TimeSpan FromTicks(int64_t ticks) { return TimeSpan(ticks); }
  static constexpr TimeSpan FromSeconds(double seconds) { return TimeSpan(ToInt<int64_t>(seconds * kTicksPerSecond)); }
  static constexpr TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
  static constexpr TimeSpan FromDays(double days) { return TimeSpan(ToInt<int64_t>(days * kTicksPerDay)); }

  constexpr int64_t Ticks() const { return ticks_; }
  constexpr double TotalSeconds() const { return static_cast<double>(ticks_) / kTicksPerSecond; }
  constexpr double TotalMinutes() const { return static_cast<double>(ticks_) / (60 * kTicksPerSecond); }

  constexpr auto operator<=>(const TimeSpan&) const = default;
  constexpr TimeSpan operator+(TimeSpan other) const { return TimeSpan(ticks_ + other.ticks_); }
  constexpr TimeSpan operator-(TimeSpan other) const { return TimeSpan(ticks_ - other.ticks_); }
  constexpr TimeSpan operator-() const { return TimeSpan(-ticks_); }

 private:
  explicit constexpr TimeSpan(int64_t ticks)
      : ticks_(ticks > kMostTicks    ? kMostTicks
               : ticks < -kMostTicks ? -kMostTicks
                                     : ticks) {}
  int64_t ticks_ = 0;
};

enum class DayOfWeek : int32_t { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// Comparisons and differences look at the ticks alone, whatever the kinds.
class DateTime {
 public:
  enum class Kind : uint8_t { Unspecified, Utc, Local };

  constexpr DateTime() = default;  // the smallest one
  static constexpr DateTime FromTicks(int64_t ticks, Kind kind) { return DateTime(ticks, kind); }
  // Midnight of a date. Month and day count from 1; what lies outside the calendar gives the smallest date-time.
  static DateTime FromDate(int year, int month, int day, Kind kind);
  static bool IsDate(int year, int month, int day);

  constexpr int64_t Ticks() const { return ticks_; }
  constexpr Kind GetKind() const { return kind_; }

  DateTime ToUtc() const;    // what is not marked as UTC is taken as local time
  DateTime ToLocal() const;  // what is not marked as local is taken as UTC

  constexpr DateTime Date() const { return DateTime(ticks_ - ticks_ % TimeSpan::kTicksPerDay, kind_); }  // its midnight
  constexpr DayOfWeek GetDayOfWeek() const { return static_cast<DayOfWeek>((ticks_ / TimeSpan::kTicksPerDay + 1) % 7); }
  struct Calendar {
    int year, month, day, hour, minute, second;
  };
  Calendar GetCalendar() const;

  constexpr bool operator==(const DateTime& other) const { return ticks_ == other.ticks_; }
  constexpr auto operator<=>(const DateTime& other) const { return ticks_ <=> other.ticks_; }
  constexpr TimeSpan operator-(const DateTime& other) const { return TimeSpan::FromTicks(ticks_ - other.ticks_); }
  constexpr DateTime operator+(TimeSpan span) const { return DateTime(ticks_ + span.Ticks(), kind_); }
  constexpr DateTime operator-(TimeSpan span) const { return DateTime(ticks_ - span.Ticks(), kind_); }
  constexpr DateTime AddDays(int64_t days) const { return *this + TimeSpan::FromDays(static_cast<double>(days)); }

 private:
  constexpr DateTime(int64_t ticks, Kind kind)
      : ticks_(ticks > TimeSpan::kMostTicks ? TimeSpan::kMostTicks
               : ticks < 0                  ? 0
                                            : ticks),
        kind_(kind) {}
  int64_t ticks_ = 0;
  Kind kind_ = Kind::Unspecified;
};

// A stored time that lies more than a day ahead comes from a clock that ran wrong: it counts as now.
constexpr DateTime NotFarAhead(DateTime stored, DateTime now) { return stored > now.AddDays(1) ? now : stored; }

// The database counts in whole seconds since 1970. Stops where 32 bits end.
int32_t ToUnixtime(DateTime time);
DateTime FromUnixtime(int32_t seconds);

}  // namespace morvane::foundation
