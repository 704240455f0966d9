#include "foundation/content/random_streak.h"

#include <gtest/gtest.h>

using namespace morvane::foundation;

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
  EXPECT_NEAR((PseudoRandomBoolFn{0, 0.5}.GetNominalChance(random)), 2 / 3., 0.005);  // every first or second roll
}

}  // namespace
