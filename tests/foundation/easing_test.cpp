#include "foundation/flow/easing.h"

#include <gtest/gtest.h>

using namespace morvane::foundation;

namespace {

TEST(Easing, BeginsAtTheStartAndEndsAtTheEnd) {
  for (int i = 0; i < NamesOf(SplineEasing()).count; ++i) {
    const auto easing = static_cast<SplineEasing>(i);
    EXPECT_EQ(Ease(easing, 0.0), 0) << NameOf(easing);
    EXPECT_EQ(Ease(easing, 1.0), 1) << NameOf(easing);
    EXPECT_NEAR(Ease(easing, 0.3), Ease(easing, 0.3f), 1e-5) << NameOf(easing);
    // No curve jumps where its halves meet.
    EXPECT_NEAR(Ease(easing, 0.4999999), Ease(easing, 0.5000001), 1e-3) << NameOf(easing);
  }
}

TEST(Easing, FollowsItsCurve) {
  struct {
    SplineEasing easing;
    double time, value;
  } cases[] = {
      {SplineEasing::Linear, 0.25, 0.25},
      {SplineEasing::QuadIn, 0.5, 0.25},
      {SplineEasing::QuadOut, 0.5, 0.75},
      {SplineEasing::QuadOutIn, 0.25, 0.375},
      {SplineEasing::QuadInOut, 0.25, 0.125},
      {SplineEasing::CubicInOut, 0.75, 0.9375},
      {SplineEasing::QuartIn, 0.5, 0.0625},
      {SplineEasing::QuintIn, 0.5, 0.03125},
      {SplineEasing::ExpoIn, 0.5, 0.03125},
      {SplineEasing::ExpoOut, 0.5, 0.96875},
      {SplineEasing::CircIn, 0.6, 0.2},
      {SplineEasing::SineOut, 1 / 3.0, 0.5},
      {SplineEasing::SineInOut, 1 / 6.0, 0.25},     // begins fast
      {SplineEasing::BackIn, 0.5, -0.0876975},      // 0.25 * (2.70158 / 2 - 1.70158)
      {SplineEasing::BackInOut, 0.25, -0.0996818},  // half of 0.25 * (3.5949095 / 2 - 2.5949095)
      {SplineEasing::BounceOut, 0.2, 0.3025},       // 7.5625 * 0.04
      {SplineEasing::BounceIn, 0.8, 0.6975},
      {SplineEasing::ElasticOut, 0.075, 1},         // crosses its end a quarter period in
      {SplineEasing::ElasticOut, 0.15, 1.3535534},  // 1 + 2^-1.5
  };
  for (const auto& c : cases) EXPECT_NEAR(Ease(c.easing, c.time), c.value, 1e-6) << NameOf(c.easing);
}

TEST(Easing, StopsAtItsEnd) {
  ValueEasing easing(0, 10, 2, SplineEasing::Linear);
  easing.Increase(1);
  EXPECT_EQ(easing.Current(), 5);
  EXPECT_FALSE(easing.EndReached());
  easing.Increase(5);
  EXPECT_EQ(easing.Current(), 10);
  EXPECT_TRUE(easing.EndReached());
}

TEST(Easing, WithoutDurationHasEnded) {
  ValueEasing number(5, 9, 0, SplineEasing::Linear);
  DoubleEasing large(5, 9, 0, SplineEasing::Linear);
  number.Increase(1);
  large.Increase(1);
  EXPECT_EQ(number.Current(), 9);
  EXPECT_EQ(large.Current(), 5);
  EXPECT_TRUE(number.EndReached() && large.EndReached());
}

}  // namespace
