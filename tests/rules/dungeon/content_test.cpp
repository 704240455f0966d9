#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "test_game.h"

namespace morvane::rules {

TEST(DungeonContent, OfTheTestsHasNoMistakes) {
  TestWorld().Check();
  EXPECT_THAT(TestWorld().problems.Lines(), testing::IsEmpty());
}

}  // namespace morvane::rules
