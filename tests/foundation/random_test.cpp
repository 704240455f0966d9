#include "foundation/base/random.h"

#include <gtest/gtest.h>

#include <array>

using namespace morvane::foundation;

namespace {

TEST(Random, DrawsByTickets) {
  Random random(1);
  const std::vector<int32_t> tickets = {3, 0, -5, 1};
  std::array<int, 4> hits{};
  for (int i = 0; i < 4000; ++i) ++hits.at(static_cast<size_t>(random.Draw(tickets)));
  EXPECT_NEAR(hits[0], 3000, 150);
  EXPECT_EQ(hits[1] + hits[2], 0);
  EXPECT_NEAR(hits[3], 1000, 150);
  EXPECT_EQ(random.Draw({}), -1);
  EXPECT_EQ(random.Draw(std::vector<int32_t>{0, 0}), -1);
  EXPECT_EQ(random.Draw(std::vector<int32_t>{INT32_MAX, INT32_MAX}), 0);
}

TEST(Random, StaysInItsRange) {
  Random random(2);
  std::array<int, 3> hits{};
  for (int i = 0; i < 3000; ++i) {
    const float unit = random.Unit();
    EXPECT_TRUE(unit >= 0 && unit < 1);
    ++hits.at(static_cast<size_t>(random.Between(5, 8) - 5));
  }
  for (const int hit : hits) EXPECT_NEAR(hit, 1000, 150);
  EXPECT_EQ(random.Below(0), 0);
}

TEST(Random, GuidsLookLikeGuids) {
  Random random;
  const std::string guid = random.Guid();
  ASSERT_EQ(guid.size(), 36u);
  for (size_t i = 0; i < guid.size(); ++i) {
    const bool hyphen = i == 8 || i == 13 || i == 18 || i == 23;
    EXPECT_TRUE(hyphen ? guid[i] == '-' : std::string_view("0123456789abcdef").find(guid[i]) != std::string_view::npos)
        << guid;
  }
  EXPECT_NE(guid, random.Guid());
}

}  // namespace
