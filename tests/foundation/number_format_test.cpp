#include "foundation/text/number_format.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace morvane::foundation;

namespace {

TEST(NumberFormat, InfinityIsTheLargestNumber) {
  EXPECT_EQ(ToFormattedString(std::numeric_limits<double>::infinity()),
            ToFormattedString(std::numeric_limits<double>::max()));
}

TEST(NumberFormat, NeverShowsMoreThanThereIs) {
  struct {
    double value;
    const char *withZeroes, *withoutZeroes, *whole;
  } cases[] = {
      {0, "0.00", "0", "0"},
      {0.05, "0.05", "0.05", "0"},
      {2.3, "2.30", "2.3", "2"},
      {2, "2.00", "2", "2"},
      {9.999, "9.99", "9.99", "9"},
      {9.999995, "10.00", "10", "9"},
      {12.34, "12.3", "12.3", "12"},
      {20, "20.0", "20", "20"},
      {100.5, "100", "100", "100"},
      {999.99, "999", "999", "999"},
      {1000, "1,000", "1,000", "1,000"},
      {1000.5, "1.00k", "1.00k", "1.00k"},
      {1234, "1.23k", "1.23k", "1.23k"},
      {2300, "2.30k", "2.30k", "2.30k"},
      {2299.9, "2.29k", "2.29k", "2.29k"},
      {12'345, "12.3k", "12.3k", "12.3k"},
      {123'456, "123k", "123k", "123k"},
      {999'999, "999k", "999k", "999k"},
      {1e6, "1.00M", "1.00M", "1.00M"},
      {1e15, "1.00q", "1.00q", "1.00q"},
      {1e18, "1.00Q", "1.00Q", "1.00Q"},
      {1e63, "1.00Vg", "1.00Vg", "1.00Vg"},
      {5e65, "500.00Vg", "500.00Vg", "500.00Vg"},
      {5e66, "5,000.00Vg", "5,000.00Vg", "5,000.00Vg"},
      {-1234, "-1.23k", "-1.23k", "-1.23k"},
      {-0.5, "-0.50", "-0.5", "-0"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(ToFormattedString(c.value, true, true), c.withZeroes);
    EXPECT_EQ(ToFormattedString(c.value, true, false), c.withoutZeroes);
    EXPECT_EQ(ToFormattedString(c.value), c.whole);
  }
  EXPECT_EQ(ToFormattedString(7), "7");
  EXPECT_EQ(ToFormattedString(INT32_MIN), "-2.14B");
  EXPECT_EQ(ToFormattedPercentageString(0.5, true, false), "50%");
  EXPECT_EQ(ToFormattedPercentageString(0.125, true, false), "12.5%");
  for (const double odd : {double{NAN}, double{INFINITY}, 1e308})
    EXPECT_FALSE(ToFormattedString(odd, true, true).empty());
}

TEST(NumberFormat, UsesTheSeparatorsOfTheComputer) {
  SetNumberSeparators({",", "\u202F"});
  EXPECT_EQ(ToFormattedString(1000), "1\u202F000");
  EXPECT_EQ(ToFormattedString(2.5, true, false), "2,5");
  EXPECT_EQ(ToFormattedString(3, true, false), "3");
  SetNumberSeparators({});
  EXPECT_FALSE(ReadSystemSeparators().decimal.empty());
}

}  // namespace
