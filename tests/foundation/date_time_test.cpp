#include "foundation/time/date_time.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <ctime>

using namespace morvane::foundation;

namespace {

using Kind = DateTime::Kind;

DateTime At(int year, int month, int day, double hour, Kind kind) {
  return DateTime::FromDate(year, month, day, kind) + TimeSpan::FromSeconds(hour * 3600);
}

// Berlin's clocks, whatever the machine's are.
class LocalTime : public testing::Test {
 protected:
  LocalTime() { Set("CET-1CEST,M3.5.0,M10.5.0/3"); }
  ~LocalTime() override { Set(""); }
  static void Set(const char* zone) {
    setenv("TZ", zone, 1);
    tzset();
  }
};

TEST(DateTime, KnowsTheCalendar) {
  EXPECT_EQ(DateTime::FromDate(1, 1, 1, Kind::Utc).Ticks(), 0);
  EXPECT_EQ(DateTime::FromDate(1970, 1, 1, Kind::Utc).Ticks(), 621355968000000000);
  const DateTime leapDay = At(2024, 2, 29, 23.5, Kind::Utc);
  EXPECT_EQ(leapDay.GetDayOfWeek(), DayOfWeek::Thursday);
  const DateTime::Calendar c = leapDay.GetCalendar();
  EXPECT_EQ(c.year * 10000 + c.month * 100 + c.day, 20240229);
  EXPECT_EQ(c.hour * 100 + c.minute, 2330);
  EXPECT_EQ(DateTime().GetCalendar().year, 1);
  EXPECT_FALSE(DateTime::IsDate(2023, 2, 29));
  EXPECT_FALSE(DateTime::IsDate(2024, 13, 1));
  EXPECT_FALSE(DateTime::IsDate(2024, -1, 1));
}

TEST(DateTime, StopsAtItsEnds) {
  const DateTime now = DateTime::FromDate(2024, 1, 1, Kind::Utc);
  const DateTime last = DateTime::FromTicks(INT64_MAX, Kind::Utc);
  EXPECT_EQ(last.GetCalendar().year, 9999);
  EXPECT_EQ(last + TimeSpan::FromDays(1e300), last);
  EXPECT_EQ(now - TimeSpan::FromDays(INFINITY), DateTime());
  EXPECT_EQ(DateTime::FromTicks(INT64_MIN, Kind::Utc), DateTime());
  EXPECT_GT(now - DateTime(), TimeSpan::FromDays(700'000));
  EXPECT_EQ(TimeSpan::FromSeconds(NAN), TimeSpan());
}

TEST(DateTime, UnixSecondsStopWhereTheyEnd) {
  EXPECT_EQ(ToUnixtime(At(1970, 1, 1, 10 / 3600.0, Kind::Utc)), 10);
  EXPECT_EQ(FromUnixtime(0), DateTime::FromDate(1970, 1, 1, Kind::Utc));
  EXPECT_EQ(FromUnixtime(0).GetKind(), Kind::Utc);
  EXPECT_EQ(ToUnixtime(FromUnixtime(-5)), -5);
  EXPECT_EQ(ToUnixtime(DateTime::FromDate(2050, 1, 1, Kind::Utc)), INT32_MAX);
  EXPECT_EQ(ToUnixtime(DateTime::FromTicks(0, Kind::Utc)), INT32_MIN);
}

TEST_F(LocalTime, FollowsTheClocksOfTheYear) {
  struct {
    DateTime utc, local;
  } cases[] = {
      {At(2024, 1, 10, 12, Kind::Utc), At(2024, 1, 10, 13, Kind::Local)},
      {At(2024, 7, 10, 12, Kind::Utc), At(2024, 7, 10, 14, Kind::Local)},
      {At(2024, 3, 31, 0.99, Kind::Utc), At(2024, 3, 31, 1.99, Kind::Local)},
      {At(2024, 3, 31, 1, Kind::Utc), At(2024, 3, 31, 3, Kind::Local)},
      {At(2024, 10, 26, 23.5, Kind::Utc), At(2024, 10, 27, 1.5, Kind::Local)},
      {At(2024, 10, 27, 2, Kind::Utc), At(2024, 10, 27, 3, Kind::Local)},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(c.utc.ToLocal(), c.local);
    EXPECT_EQ(c.local.ToUtc(), c.utc);
  }
  EXPECT_EQ(DateTime().ToUtc(), DateTime());  // the smallest one cannot go below itself
  EXPECT_EQ(ToUnixtime(DateTime::FromDate(1970, 1, 1, Kind::Unspecified)), -3600);
}

}  // namespace
