#include "rules/shop/video_boosts.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"

#include <gtest/gtest.h>

#include "../../gamestate/running_game.h"

namespace morvane::rules {
namespace {

TEST(VideoBoosts, AddUpToTheLongestTime) {
  ManualClock clock;
  Random random{1};
  MemoryFiles files;
  SecretStore secrets;
  RunningGame running(files, secrets);
  TimedAdBoostConfig shield;
  shield.adBoostType = GlobalBoostType::Boost_Shield;
  shield.boostDuration.minutes = 30;
  shield.maxBoostDuration.minutes = 60;
  AdBoostConfig boosts;
  boosts.timedAdBoostConfigList = {&shield};
  MainConfig config;
  config.Add(boosts);
  Dungeons game(config, running.db, clock, random);

  const auto watch = [&] {
    EXPECT_TRUE(ExtendBoost(game, GlobalBoostType::Boost_Shield));
    return game.boosts.GetDuration(GlobalBoostType::Boost_Shield).TotalMinutes();
  };
  EXPECT_EQ(watch(), 30);
  clock.Advance(10 * 60);
  EXPECT_EQ(watch(), 50);
  EXPECT_EQ(watch(), 60);
  EXPECT_EQ(watch(), 60);
  clock.Advance(2 * 3600);
  EXPECT_EQ(watch(), 30);
  EXPECT_FALSE(ExtendBoost(game, GlobalBoostType::Boost_XP));
}

}  // namespace
}  // namespace morvane::rules
