/*
 * Checks when recurring offers are active and when the current run ends or last began, all in
 * local time of the year 2024. Timing() builds a schedule from 1 March to 1 May, and At() gives a
 * moment on a day, noon unless told otherwise. The expected dates rely on 1 March 2024 being a
 * Friday.
 */
#include "foundation/time/timing.h"

#include <gtest/gtest.h>

using namespace morvane::foundation;

namespace {

using Type = MorvaneTiming::TimingType;

// Hours may be fractions: 23.9 is 23:54.
DateTime At(int month, int day, double hour = 12) {
  return DateTime::FromDate(2024, month, day, DateTime::Kind::Local) + TimeSpan::FromSeconds(hour * 3600);
}

MorvaneTiming Timing(Type type, int32_t interval, int32_t duration) {
  MorvaneTiming timing;
  timing.timing = type;
  timing.interval = interval;
  timing.duration = duration;
  timing.startDate = {1, 3, 2024};
  timing.endDate = {1, 5, 2024};
  return timing;
}

TEST(MVTimeSpan, AddsItsParts) {
  EXPECT_EQ((MVTimeSpan{1, 25, 0, 30}.Timespan()), TimeSpan::FromSeconds(2 * 86400 + 3600 + 30));
  // Huge parts must not wrap around into a small or negative span.
  EXPECT_GT((MVTimeSpan{INT32_MAX, INT32_MAX, 0, 0}.Timespan()), TimeSpan::FromDays(3'000'000));
}

TEST(WeekDayTiming, EndsWithTheRunOfActiveDays) {
  WeekDayTiming week;
  week.mon = week.tue = week.wed = week.thu = week.fri = true;
  const DateTime saturday = At(3, 2, 10);
  // Saturday isn't active, so the run is already over and the moment itself comes back.
  EXPECT_EQ(week.GetEndDate(saturday), saturday);
  EXPECT_EQ(week.GetEndDate(At(3, 6, 10)), At(3, 9, 0));
  week.sat = week.sun = true;
  // With all seven days active the run has no end to return.
  EXPECT_THROW(week.GetEndDate(saturday), std::logic_error);
}

TEST(MorvaneTiming, IntervalComesAgain) {
  const MorvaneTiming timing = Timing(Type::Interval, 7, 2);
  for (int day = 1; day <= 16; ++day) {
    // Two days on out of seven, counted from 1 March: 1, 2, 8, 9, 15 and 16.
    EXPECT_EQ(timing.IsActive(At(3, day, 23.9)), day % 7 == 1 || day % 7 == 2) << day;
  }
  EXPECT_FALSE(timing.IsActive(At(2, 29)));
  EXPECT_EQ(timing.GetNextEndDate(At(3, 8)), At(3, 10, 0));
  EXPECT_EQ(timing.GetLastStartDate(At(3, 14)), At(3, 8, 0));
}

TEST(MorvaneTiming, WeekCountsFromItsStart) {
  MorvaneTiming timing = Timing(Type::Week, 2, 1);
  timing.weekDays.mon = true;
  // One week on, one off, from Friday to Thursday: 1 to 7 and 15 to 21 March. Their Mondays are
  // the 4th and the 18th.
  for (int day = 1; day <= 31; ++day) EXPECT_EQ(timing.IsActive(At(3, day)), day == 4 || day == 18) << day;
  timing.weekDays = {true, true, true, true, true, true, true};
  EXPECT_EQ(timing.GetNextEndDate(At(3, 2)), At(3, 8, 0));  // the week in between is a pause
  EXPECT_EQ(timing.GetLastStartDate(At(3, 17)), At(3, 15, 0));
  // The week from 26 April would last until 3 May, but the end date cuts it short.
  EXPECT_EQ(timing.GetNextEndDate(At(4, 28)), At(5, 1, 0));
}

TEST(MorvaneTiming, TimeFrameEndsAtTheStartOfItsLastDay) {
  const MorvaneTiming timing = Timing(Type::TimeFrame, 1, 1);
  EXPECT_TRUE(timing.IsActive(At(5, 1, 0)));
  // A tenth of an hour, six minutes past midnight, is already too late.
  EXPECT_FALSE(timing.IsActive(At(5, 1, 0.1)));
}

// The server sends these; nobody checked them.
TEST(MorvaneTiming, SurvivesNonsense) {
  for (const Type type : {Type::Unknown, Type::TimeFrame, Type::Interval, Type::Week, Type(99)}) {
    for (const int32_t interval : {INT32_MIN, -1, 0, INT32_MAX}) {
      MorvaneTiming timing = Timing(type, interval, interval);
      for (const MorvaneDate start : {MorvaneDate{31, 2, 2024}, MorvaneDate{1, 1, 1}, MorvaneDate{0, 13, -7}}) {
        timing.startDate = start;
        // An impossible start date must never count as active. For the calls below it's enough
        // that they return without throwing.
        EXPECT_FALSE(timing.IsActive(At(3, 1)) && !start.IsValid());
        timing.GetNextEndDate(At(3, 1));
        timing.GetLastStartDate(At(3, 1));
        timing.AddInterval(At(3, 1), interval);
      }
    }
  }
}

}  // namespace
