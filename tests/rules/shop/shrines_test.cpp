// Boosts that last for hours, and the gems of a day.
#include "rules/shop/videos/daily_gems.h"
#include "rules/shop/videos/video_boosts.h"
#include "shop_game.h"

namespace morvane::rules {
namespace {

using enum GlobalBoostType;
constexpr double kHour = 3600;

struct Shrines : ShopGame {
  ~Shrines() override { LiveIn(""); }
  static void LiveIn(const char* zone) {
    setenv("TZ", zone, 1);
    tzset();
  }
  double Watch(GlobalBoostType type, BoostPlace place) {
    EXPECT_TRUE(ExtendBoost(*rules, type, place));
    return rules->boosts.GetDuration(type).TotalMinutes();
  }
};

TEST_F(Shrines, VideosAddUpToTheLongestTime) {
  for (const BoostPlace place : {BoostPlace::Card, BoostPlace::Shrine}) {
    remote.Set("adBoost.Boost_Cash.maxDuration", 60.0);
    EXPECT_EQ(Watch(Boost_Cash, place), 30);
    clock.Advance(10 * 60);
    EXPECT_EQ(Watch(Boost_Cash, place), 50);
    EXPECT_EQ(Watch(Boost_Cash, place), 60);
    remote.Set("adBoost.Boost_Cash.maxDuration", 45.0);
    EXPECT_EQ(Watch(Boost_Cash, place), 45);
    EXPECT_EQ(Live().statistics.watchBoostForGems.watchCount, place == BoostPlace::Shrine ? 4 : 0);
    clock.Advance(2 * kHour);
  }
  remote.Set("adBoost.Boost_XP.duration", 1e300);
  EXPECT_EQ(Watch(Boost_XP, BoostPlace::Shrine), 30);
  EXPECT_FALSE(ExtendBoost(*rules, Boost_Shield, BoostPlace::Card));  // this world has none
}

// His clock was ahead by ten minutes, and is right again.
TEST_F(Shrines, ABoostThatWaitsForItsStartIsKept) {
  for (const BoostPlace place : {BoostPlace::Card, BoostPlace::Shrine}) {
    remote.Set("adBoost.Boost_Cash.maxDuration", 120.0);
    for (int i = 0; i < 3; ++i) Watch(Boost_Cash, place);
    clock.SetUtc(clock.UtcNow() - TimeSpan::FromMinutes(10));
    EXPECT_EQ(rules->boosts.GetDuration(Boost_Cash).TotalMinutes(), 90);
    EXPECT_EQ(Watch(Boost_Cash, place), 120);
    EXPECT_TRUE(rules->boosts.IsActive(Boost_Cash));
    clock.Advance(3 * kHour);
  }
}

TEST_F(Shrines, FreeGemsLastUntilLocalMidnight) {
  LiveIn("EST5");  // where it is seven in the evening
  formulas.freeGemsDailyLimit = 3;
  formulas.freeGemsRewardAmount = 5;
  files.failAt = 0;
  EXPECT_FALSE(TriggerWatchedFreeGemsAd(*rules));
  files.failAt = -1;
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(TriggerWatchedFreeGemsAd(*rules));
  EXPECT_FALSE(TriggerWatchedFreeGemsAd(*rules));
  EXPECT_EQ(Gems(), 15);
  EXPECT_EQ(GetTimeToNextFreeGems(*rules).TotalSeconds(), 5 * kHour);

  clock.Advance(5 * kHour);
  EXPECT_TRUE(TriggerWatchedFreeGemsAd(*rules));
  EXPECT_EQ(GetFreeGemsWatchCount(*rules), 1);
  clock.SetUtc(clock.UtcNow().AddDays(-2));
  EXPECT_FALSE(CanWatchFreeGemsAd(*rules));
}

TEST_F(Shrines, NoFreeGemsAreOfferedWhereNoneCanBeHad) {
  formulas.freeGemsDailyLimit = 3;
  EXPECT_FALSE(FreeGemsEnabled(*rules));
  remote.Set("shop.freeGems.enabled", true);
  EXPECT_TRUE(FreeGemsEnabled(*rules));
  remote.Set("shop.freeGems.dailyLimit", 0);
  EXPECT_FALSE(FreeGemsEnabled(*rules));
}

TEST_F(Shrines, TheBonusComesOnceADay) {
  LiveIn("CET-1");
  clock.Advance(9 * kHour);  // ten in the morning
  formulas.gemRewardVideoAdBoostConfig = {.gemReward = 20, .targetWatchCount = 2};
  remote.Set("adBoost.Boost_Cash.bonusReward.requiredWatchCount", 0);
  Watch(Boost_Cash, BoostPlace::Shrine);
  EXPECT_FALSE(TriggerClaimBonusGems(*rules));
  Watch(Boost_Cash, BoostPlace::Shrine);
  EXPECT_TRUE(TriggerClaimBonusGems(*rules));
  EXPECT_EQ(Gems(), 20);

  Watch(Boost_Cash, BoostPlace::Shrine);  // does not count
  EXPECT_EQ(GetBonusGemsState(*rules), BonusGemsState::WaitForTimer);
  EXPECT_EQ(GetTimeToNextBonusGems(*rules).TotalSeconds(), 14 * kHour);
  clock.Advance(14 * kHour);
  Watch(Boost_Cash, BoostPlace::Shrine);
  EXPECT_EQ(GetBonusGemsState(*rules), BonusGemsState::NeedMoreAds);
}

TEST_F(Shrines, TheBonusComesEveryDayInTheAmericas) {
  LiveIn("PST8");
  clock.Advance(26.5 * kHour);  // half past six in the evening
  formulas.gemRewardVideoAdBoostConfig = {.gemReward = 20, .targetWatchCount = 1};
  Watch(Boost_Cash, BoostPlace::Shrine);
  EXPECT_TRUE(TriggerClaimBonusGems(*rules));
  EXPECT_EQ(GetTimeToNextBonusGems(*rules).TotalSeconds(), 5.5 * kHour);
  clock.Advance(5.5 * kHour);
  Watch(Boost_Cash, BoostPlace::Shrine);
  EXPECT_TRUE(TriggerClaimBonusGems(*rules));
}

}  // namespace
}  // namespace morvane::rules
