#include "views/battle/fighters/elbow_room.h"

#include <gtest/gtest.h>

#include <array>
#include <glm/geometric.hpp>

namespace morvane::views {
namespace {

constexpr glm::vec2 kRoom{2, 3};

void StepFor(std::span<Elbows> fighters, float seconds) {
  for (float left = seconds; left > 0; left -= 0.02f) StepAside(fighters, kRoom, 0.02f);
}

TEST(ElbowRoom, WhoCrowdsOneSpotIsSeenInSeveralPlaces) {
  std::array<Elbows, 6> fighters;
  for (size_t i = 0; i < fighters.size(); ++i) {
    fighters[i].ground = {0.1f * static_cast<float>(i), i % 3 ? 0.2f : 0.f};
    fighters[i].side = i % 2 ? 1.f : -1.f;
  }
  StepFor(fighters, 3);
  for (size_t i = 1; i < fighters.size(); ++i) {
    for (size_t k = 0; k < i; ++k) {
      const glm::vec2 way = fighters[i].ground + fighters[i].aside - fighters[k].ground - fighters[k].aside;
      EXPECT_GT(glm::length(way / kRoom), 0.7f) << i << " and " << k;
    }
  }
  EXPECT_LT(fighters[0].aside.x, fighters[1].aside.x);  // opponents face each other
}

TEST(ElbowRoom, AGiantHidesNobody) {
  std::array<Elbows, 2> fighters{{{.size = 1.7f}, {.ground = {0, 1}}}};
  StepFor(fighters, 3);
  EXPECT_GT(fighters[0].aside.y, fighters[1].ground.y + fighters[1].aside.y + 2);
}

TEST(ElbowRoom, WhoHasRoomStandsWhereTheRulesHaveHim) {
  std::array<Elbows, 2> fighters;
  fighters[0].aside = {1, 1};
  fighters[1].ground = {9, 9};
  StepFor(fighters, 15);
  EXPECT_LT(glm::length(fighters[0].aside), 0.01f);
  EXPECT_EQ(fighters[1].aside, glm::vec2(0));
}

}  // namespace
}  // namespace morvane::views
