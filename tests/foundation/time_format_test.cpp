/*
 * Checks the three ways a time span is written: trimmed like a clock, short with unit letters, and
 * long with words. The fixture loads the game's content before each test, while the formatting
 * functions are called without being given the store.
 */
#include "foundation/text/time_format.h"

#include <gtest/gtest.h>

#include "foundation/classes.h"

using namespace morvane::foundation;

namespace {

struct TimeFormat : testing::Test {
  TimeFormat() {
    content.AddClasses(FoundationAssets());
    content.AddFolder("content/game");
    content.Read();
  }
  static TimeSpan Span(int days, int hours, int minutes, int seconds) {
    // The 24.0 makes the whole sum a double. Span(1, 2, 3, 4) is 93784 seconds.
    return TimeSpan::FromSeconds(((days * 24.0 + hours) * 60 + minutes) * 60 + seconds);
  }
  AssetStore content;
};

TEST_F(TimeFormat, Trimmed) {
  EXPECT_EQ(TimespanToTrimmedFormattedString(Span(1, 2, 3, 4), true), "1d 02:03:04");
  EXPECT_EQ(TimespanToTrimmedFormattedString(Span(2, 0, 0, 0), true), "2d 00:00:00");
  EXPECT_EQ(TimespanToTrimmedFormattedString(Span(0, 0, 59, 59), true), "59:59");
  EXPECT_EQ(TimespanToTrimmedFormattedString(Span(0, 1, 0, 0), false), "01:00");
  // Without seconds the minutes remain even when they are zero, so 45 seconds read "00".
  EXPECT_EQ(TimespanToTrimmedFormattedString(Span(0, 0, 0, 45), false), "00");
  EXPECT_EQ(TimespanToTrimmedFormattedString(TimeSpan::FromSeconds(-0.5), true), "00:00");
}

// The number limits the units, counted from the largest that isn't zero; zeros after it count too,
// as in "2d 0h". A higher limit also pads: 1h 5m 7s is "01h 5m 7s" with three and "01h 05m 07s"
// with four.
TEST_F(TimeFormat, Short) {
  struct {
    TimeSpan span;
    const char *one, *two, *three, *four;
  } cases[] = {
      {Span(2, 3, 4, 5), "2d", "2d 3h", "2d 3h 4m", "2d 03h 4m 5s"},
      {Span(2, 0, 0, 5), "2d", "2d 0h", "2d 0h 0m", "2d 00h 0m 5s"},
      {Span(0, 1, 5, 7), "1h", "1h 5m", "01h 5m 7s", "01h 05m 07s"},
      {Span(0, 0, 5, 7), "5m", "5m 7s", "05m 07s", "05m 07s"},
      {Span(0, 0, 0, 5), "5s", "05s", "05s", "05s"},
      {Span(0, 0, 0, -5), "0s", "00s", "00s", "00s"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(TimespanToShortFormattedString(c.span, 1), c.one);
    EXPECT_EQ(TimespanToShortFormattedString(c.span, 2), c.two);
    EXPECT_EQ(TimespanToShortFormattedString(c.span, 3), c.three);
    EXPECT_EQ(TimespanToShortFormattedString(c.span, 4), c.four);
  }
}

TEST_F(TimeFormat, Long) {
  EXPECT_EQ(TimespanToLongFormattedString(Span(2, 0, 1, 5), 2), "2 days 0 hours");
  // Zero means no limit on the units.
  EXPECT_EQ(TimespanToLongFormattedString(Span(0, 1, 1, 5), 0), "1 hour 1 minute 5 seconds");
  EXPECT_EQ(TimespanToLongFormattedString(Span(0, 0, 0, 1), 1), "1 second");
  EXPECT_EQ(SecondsToFormattedString(1.5, true, true), "1.50s");
}

}  // namespace
