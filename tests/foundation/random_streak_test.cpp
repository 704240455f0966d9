#include "foundation/random_streak.h"

#include <gtest/gtest.h>

#include "foundation/binary_archive.h"

using namespace morvane::foundation;
using namespace std::string_literals;

namespace {

TEST(PseudoRandomBoolFn, GrowsWithEachFailure) {
  Random random(1);
  const PseudoRandomBoolFn drop = {0.1, 0.05};
  EXPECT_DOUBLE_EQ(drop.CalculateChance(1), 0.15);
  EXPECT_DOUBLE_EQ(drop.CalculateChance(3), 0.25);
  int hits = 0;
  for (int i = 0; i < 10'000; ++i) {
    hits += drop.Roll(3, random);
    EXPECT_FALSE((PseudoRandomBoolFn{0, 0}.Roll(1, random)));
    EXPECT_TRUE((PseudoRandomBoolFn{0, 1}.Roll(1, random)));
  }
  EXPECT_NEAR(hits, 2500, 200);
}

TEST(RandomStateManager, StoresItsCountersInTheirOrder) {
  RandomStateManager states;
  EXPECT_EQ(states.GetCounter("b"), 1);  // asking stores nothing
  states.GetState("b").Increase();
  states.GetState("a").Increase();
  states.GetState("a").Increase();
  states.GetState("b").Reset();
  const std::string bytes = ToBytes(states);
  EXPECT_EQ(bytes, "\1\0\0\0\2\0\0\0\1\0\0\0\1\1\0\0\0b\1\0\0\0\1\0\0\0\1\1\0\0\0a\3\0\0\0"s);
  RandomStateManager read;
  ASSERT_TRUE(FromBytes(bytes, read));
  EXPECT_EQ(read.GetCounter("a"), 3);
}

}  // namespace
