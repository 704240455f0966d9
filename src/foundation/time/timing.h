#pragma once
// Durations, week days and repeating timings, as designers write them and the server sends them.
#include <array>
#include <cstdint>
#include <string>

#include "foundation/storage/archive.h"

namespace morvane::foundation {

// A designer's duration: "2h 30m" in content.
struct MVTimeSpan {
  int32_t days = 0;
  int32_t hours = 0;
  int32_t minutes = 0;
  int32_t seconds = 0;

  static std::optional<MVTimeSpan> FromText(std::string_view text);
  TimeSpan Timespan() const;
  void Serialize(Archive& ar);
};

// Dates that come from the server may not exist.
struct MorvaneDate {
  int32_t day = 1;
  int32_t month = 1;
  int32_t year = 1970;

  bool IsValid() const { return DateTime::IsDate(year, month, day); }
  DateTime AsUTC() const { return DateTime::FromDate(year, month, day, DateTime::Kind::Utc); }
  DateTime AsLocalTime() const { return DateTime::FromDate(year, month, day, DateTime::Kind::Local); }
  void Serialize(Archive& ar);
};

struct MorvaneTimeframe {
  MorvaneDate start;
  MorvaneDate end;
  bool isLocalTime = false;
  void Serialize(Archive& ar);
};

struct MorvaneWeekdays {
  bool mon = false, tue = false, wed = false, thu = false, fri = false, sat = false, sun = false;

  bool IsActive(DayOfWeek day) const;
  bool IsActive(DateTime date) const { return IsActive(date.GetDayOfWeek()); }
  void Serialize(Archive& ar);
};

// The days on which a hunt is open. At least one must be inactive for `GetEndDate`.
struct WeekDayTiming : MorvaneWeekdays {
  DateTime GetEndDate(DateTime now) const;  // when the current run of active days ends
};

// A time frame, or a period that comes again. `now` is the player's local time. With a date that does not exist it is
// never active.
struct MorvaneTiming {
  enum class TimingType : int32_t { Unknown, TimeFrame, Interval, Week };

  TimingType timing = TimingType::TimeFrame;
  int32_t interval = 1;  // days or weeks from one start to the next; less than 1 counts as 1
  int32_t duration = 1;  // days that it stays active after each start
  MorvaneDate startDate;
  MorvaneDate endDate;
  MorvaneWeekdays weekDays;
  bool isLocalTime = false;

  bool IsActive(DateTime now) const;
  DateTime GetNextEndDate(DateTime now) const;
  DateTime GetLastStartDate(DateTime now) const;
  int32_t GetIntervalNumber(DateTime now) const;
  bool IsWithinInterval(DateTime now) const;
  bool IsWithInStartAndEndDate(DateTime now) const;
  bool IsWithinDuration(DateTime now) const;
  DateTime AddInterval(DateTime date, int32_t count) const;
  void Serialize(Archive& ar);

 private:
  DateTime Start() const { return startDate.AsLocalTime(); }
  DateTime End() const { return endDate.AsLocalTime(); }
  int32_t Period() const { return interval < 1 ? 1 : interval; }
};

}  // namespace morvane::foundation
