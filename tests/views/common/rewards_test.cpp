// Money: counters, prices, rewards and their way to the player.
#include "views/common/rewards.h"
#include "ui/reward_flight.h"
#include "view_test.h"
#include "views/common/costs_display.h"
#include "views/common/counter.h"

namespace morvane::views {
namespace {

struct RewardsTest : ViewTest {
  std::string Says(const std::string& part) { return Part(part).GetBelow<Label>()->Text(); }
  RewardsContainer SomeOfEverything() {
    RewardsContainer rewards;
    rewards.AddReward(HardCurrencyAmount{HardCurrencyType::Gems, 15});
    rewards.AddReward(CurrencyBalance{InventoryCurrencyType::XP, 12345, 12345});
    rewards.AddReward(ItemAmount{InventoryItemType::SummoningScroll, 2});
    rewards.AddReward(*Item("sample_sword", 1));
    return rewards;
  }
  int Flying() {
    int flying = 0;
    engine.world.Each<BezierRewardFx>([&](const BezierRewardFx&) { ++flying; });
    return flying;
  }
};

TEST_F(RewardsTest, ShownOneByOneAndSentToTheirPlaces) {
  Begin();
  bool isClosed = false;
  ShowRewardScreen(SomeOfEverything(), [&] { isClosed = true; });
  Play(0.8f);
  Shot("rewards_coming");
  Play(2);
  Shot("rewards");
  EXPECT_EQ(Flying(), 0);
  Tap("reward_screen.clickCatcher");
  Play(0.3f);
  EXPECT_TRUE(isClosed);
  EXPECT_EQ(Flying(), 3);  // the sword stays
  Shot("rewards_flying");
  Play(3);
  EXPECT_EQ(Flying(), 0);
}

}  // namespace
}  // namespace morvane::views
