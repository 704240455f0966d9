#include <gtest/gtest.h>

#include <limits>

#include "rules/battle/simulation/random_manager.h"

namespace morvane::rules {

// Stored battles and players' reports name seeds: these numbers never change.
TEST(RandomManager, SameSeedSameNumbers) {
  struct Case {
    int32_t seed;
    int32_t raw[3];
  };
  constexpr int32_t kMax = std::numeric_limits<int32_t>::max();
  for (const Case& c :
       {Case{0, {1559595546, 1755192844, 1649316166}}, Case{42, {1434747710, 302596119, 269548474}},
        Case{-42, {1434747710, 302596119, 269548474}}, Case{1000000000, {1965755388, 874852998, 527432995}},
        Case{kMax - 1, {437695727, 1125081161, 148250893}}}) {
    RandomManager random(c.seed);
    for (const int32_t raw : c.raw) EXPECT_EQ(random.RandDouble(), raw * (1.0 / kMax)) << "seed " << c.seed;
  }
  EXPECT_EQ(RandomManager(std::numeric_limits<int32_t>::min()).RandDouble(), RandomManager(kMax).RandDouble());
}

TEST(RandomManager, StaysInItsRange) {
  RandomManager random(7);
  for (int i = 0; i < 1000; ++i) {
    EXPECT_EQ(random.RandInt(1), 0);
    EXPECT_FALSE(random.RandBool(0));
    EXPECT_TRUE(random.RandBool(1));
  }
}

}  // namespace morvane::rules
