#pragma once
// Points in time and spans, counted in ticks of 100 nanoseconds since the first of January of the year 1.
#include <compare>
#include <cstdint>

#include "foundation/namespaces.h"

namespace morvane::foundation {

class TimeSpan {
 public:
  static constexpr int64_t kTicksPerSecond = 10'000'000;

  constexpr TimeSpan() = default;
  static constexpr TimeSpan FromTicks(int64_t ticks) { return TimeSpan(ticks); }
  static TimeSpan FromSeconds(double seconds);  // saturates
  static constexpr TimeSpan FromDays(int64_t days) { return TimeSpan(days * 86'400 * kTicksPerSecond); }

  constexpr int64_t Ticks() const { return ticks_; }
  constexpr double TotalSeconds() const { return static_cast<double>(ticks_) / kTicksPerSecond; }
  constexpr double TotalDays() const { return TotalSeconds() / 86'400; }

  constexpr auto operator<=>(const TimeSpan&) const = default;
  constexpr TimeSpan operator+(TimeSpan other) const { return TimeSpan(ticks_ + other.ticks_); }
  constexpr TimeSpan operator-(TimeSpan other) const { return TimeSpan(ticks_ - other.ticks_); }
  constexpr TimeSpan operator-() const { return TimeSpan(-ticks_); }

 private:
  explicit constexpr TimeSpan(int64_t ticks) : ticks_(ticks) {}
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

  DateTime Date() const;  // its midnight, of the same kind
  DayOfWeek GetDayOfWeek() const;
  struct Calendar {
    int year, month, day, hour, minute, second;
  };
  Calendar GetCalendar() const;

  constexpr bool operator==(const DateTime& other) const { return ticks_ == other.ticks_; }
  constexpr auto operator<=>(const DateTime& other) const { return ticks_ <=> other.ticks_; }
  constexpr TimeSpan operator-(const DateTime& other) const { return TimeSpan::FromTicks(ticks_ - other.ticks_); }
  DateTime operator+(TimeSpan span) const;  // stays between the smallest and the largest
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  DateTime AddDays(int64_t days) const { return *this + TimeSpan::FromDays(days); }

 private:
  constexpr DateTime(int64_t ticks, Kind kind) : ticks_(ticks), kind_(kind) {}
  int64_t ticks_ = 0;
  Kind kind_ = Kind::Unspecified;
};

// The database counts in seconds since 1970. Saturates where 32 bits end.
int32_t ToUnixtime(DateTime time);
DateTime FromUnixtime(int32_t seconds);

}  // namespace morvane::foundation
