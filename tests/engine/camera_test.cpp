// Where the world lands on the screen, and what a tap on the screen means in the world.
#include "engine/stage/camera.h"

#include <gtest/gtest.h>

#include <glm/geometric.hpp>

namespace morvane::engine {
namespace {

View LookDown() {
  View view{.place = {.rotation = Turned(40, 25)}, .lensShift = {0.1f, -0.4f}, .size = {540, 960}};
  view.place.position = view.place.Forward() * -50.f;
  return view;
}

TEST(ViewTest, TheMiddleOfTheSightIsTheMiddleOfThePicture) {
  View view = LookDown();
  view.lensShift = {0, 0};
  const View::Point pivot = view.See({0, 0, 0});
  EXPECT_NEAR(pivot.at.x, 270, 0.01);
  EXPECT_NEAR(pivot.at.y, 480, 0.01);
  EXPECT_NEAR(pivot.depth, 50, 0.001);
  // Half the picture is as high as the field of view says.
  EXPECT_NEAR(pivot.scale * 50 * std::tan(glm::radians(15.f)), 480, 0.01);
  EXPECT_LT(view.See({0, 3, 0}).at.y, pivot.at.y) << "what is higher stands higher";
  EXPECT_GT(view.See(view.Right()).at.x, pivot.at.x);
}

// A sheet covers the lower half: the lens looks down, so that the pivot rises above it.
TEST(ViewTest, ThingsMoveAgainstTheLensShift) {
  const View view = LookDown();
  EXPECT_NEAR(view.See({0, 0, 0}).at.x, 270 - 54, 0.01);
  EXPECT_NEAR(view.See({0, 0, 0}).at.y, 480 - 216, 0.01);
  EXPECT_NEAR(view.ToViewport({0, 0, 0}).y, 0.725, 0.001);
}

TEST(ViewTest, ARayLeadsBackToWhatIsSeen) {
  for (const float orthographicSize : {0.f, 12.f}) {
    View view = LookDown();
    view.orthographicSize = orthographicSize;
    for (const glm::vec3 spot : {glm::vec3(0, 0, 0), glm::vec3(-7, 0, 12), glm::vec3(9, 0, -8)}) {
      const Ray ray = view.RayThrough(view.See(spot).at);
      const std::optional<float> distance = HitGround(ray);
      ASSERT_TRUE(distance);
      EXPECT_LT(glm::distance(ray.At(*distance), spot), 0.01f);
    }
  }
}

TEST(RayTest, HitsVolumesAsTheyStand) {
  const Volume volume{{.position = {10, 1, 0}, .rotation = Turned(0, 45), .scale = glm::vec3(2)}, {2, 1, 2}};
  const float diagonal = std::sqrt(8.f);  // half of it, as it is scaled by 2
  const struct {
    const char* what;
    Ray ray;
    std::optional<float> distance;
  } cases[] = {
      {"its corner points at the ray", {{0, 1, 0}, {1, 0, 0}}, 10 - diagonal},
      {"from within", {{10, 1, 0}, {1, 0, 0}}, 0.f},
      {"above it", {{0, 2.1f, 0}, {1, 0, 0}}, std::nullopt},
      {"beside its turned side", {{0, 1, 2.9f}, {1, 0, 0}}, std::nullopt},
      {"behind the ray", {{20, 1, 0}, {1, 0, 0}}, std::nullopt},
  };
  for (const auto& c : cases) {
    const std::optional<float> distance = Hit(c.ray, volume);
    ASSERT_EQ(distance.has_value(), c.distance.has_value()) << c.what;
    EXPECT_NEAR(distance.value_or(0), c.distance.value_or(0), 0.001) << c.what;
  }
  EXPECT_TRUE(volume.Contains({12, 1, 0}));
  EXPECT_FALSE(volume.Contains({12, 1, 2}));
  EXPECT_LT(glm::distance(volume.ClosestPoint({0, 1, 0}), glm::vec3(10 - diagonal, 1, 0)), 0.001f);
  EXPECT_FALSE(HitGround({{0, 5, 0}, {0, 1, 0}})) << "the ground lies behind";
}

}  // namespace
}  // namespace morvane::engine
