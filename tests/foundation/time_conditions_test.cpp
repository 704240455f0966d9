/*
 * Checks two conditions that hold between dates: one with day and month in local time, one with a
 * time frame from the server in UTC. Neither is given the clock or the remote values; it's enough
 * that these exist and are set before Evaluate().
 */
#include "foundation/flow/time_conditions.h"

#include <gtest/gtest.h>

#include "foundation/ports.h"
#include "foundation/time/manual_clock.h"

namespace morvane::foundation {
namespace {

DateTime Day(int month, int day, DateTime::Kind kind) { return DateTime::FromDate(2024, month, day, kind); }

TEST(TimeConditions, BetweenDateHoldsOnBothDaysAndNeverAcrossNewYear) {
  ManualClock clock;
  const auto holds = [&clock](std::array<int32_t, 4> span, int month, int day) {
    clock.SetUtc((Day(month, day, DateTime::Kind::Local) + TimeSpan::FromMinutes(5)).ToUtc());
    BetweenDate condition;
    // Turns the array into a tuple, so that the four fields are assigned in one go.
    std::tie(condition.fromMonth, condition.fromDay, condition.toMonth, condition.toDay) = std::tuple_cat(span);
    return condition.Evaluate();
  };
  for (const int day : {9, 10, 20, 21}) EXPECT_EQ(holds({3, 10, 3, 20}, 3, day), day == 10 || day == 20);
  EXPECT_TRUE(holds({3, 10, 5, 5}, 4, 30));
  // A span from December to January has its start after its end and holds on neither side of New
  // Year.
  EXPECT_FALSE(holds({12, 1, 1, 31}, 12, 24));
  EXPECT_FALSE(holds({12, 1, 1, 31}, 1, 6));
}

TEST(TimeConditions, TimeFrameOfTheServerCountsItsLastDayWhole) {
  ManualClock clock;
  RemoteValues remote;
  ServerConfigTimeframeCondition condition;
  condition.configId = "fair";
  EXPECT_FALSE(condition.Evaluate());
  EXPECT_EQ(condition.GetDuration(clock.UtcNow()), TimeSpan());

  remote.Set("fair", MorvaneTimeframe{.start = {1, 5, 2024}, .end = {5, 5, 2024}});
  const auto holdsAt = [&](int day, double minutes) {
    clock.SetUtc(Day(5, day, DateTime::Kind::Utc) + TimeSpan::FromMinutes(minutes));
    return condition.Evaluate();
  };
  EXPECT_FALSE(holdsAt(1, -1));
  EXPECT_TRUE(holdsAt(1, 0));
  EXPECT_FALSE(holdsAt(6, 1));
  // The frame ends on 5 May, so it lasts until midnight before the 6th. One minute earlier it
  // still holds, and GetDuration gives that minute as the time left.
  EXPECT_TRUE(holdsAt(6, -1));
  EXPECT_EQ(condition.GetDuration(clock.UtcNow()), TimeSpan::FromMinutes(1));
}

}  // namespace
}  // namespace morvane::foundation
