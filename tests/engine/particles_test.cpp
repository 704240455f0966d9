// Bursts end, loops go on.
#include "engine/graphics/particles.h"

#include <gtest/gtest.h>

namespace morvane::engine {
namespace {

TEST(ParticlesTest, ABurstEndsAndALoopGoesOn) {
  ParticleStyle style{.count = 12, .lifetime = 0.5f};
  Particles particles(style);
  const auto pass = [&](float seconds) {
    for (; seconds > 0.001f; seconds -= 0.02f) particles.Step(0.02f);
  };
  particles.Play();
  EXPECT_EQ(particles.Count(), 12);
  pass(0.25f);
  EXPECT_EQ(particles.Count(), 12);
  pass(0.3f);
  EXPECT_FALSE(particles.IsPlaying());

  style.count = 0;
  style.perSecond = 100;
  particles.Play();
  pass(2);
  EXPECT_NEAR(particles.Count(), 40, 6) << "those of the last 0.3 to 0.5 seconds";
  particles.Stop();
  EXPECT_TRUE(particles.IsPlaying());
  pass(0.5f);
  EXPECT_FALSE(particles.IsPlaying());
}

}  // namespace
}  // namespace morvane::engine
