// Money: counters, prices, rewards and their way to the player.
#include "views/common/money/rewards.h"
#include "ui/effects/reward_flight.h"
#include "view_test.h"
#include "views/common/money/costs_display.h"
#include "views/common/money/counter.h"

namespace morvane::views {
namespace {

struct RewardsTest : ViewTest {
  std::string Says(const std::string& part) { return Part(part).GetBelow<Label>()->Text(); }
  RewardsContainer SomeOfEverything() {
    RewardsContainer rewards;
    rewards.AddReward(HardCurrencyAmount{HardCurrencyType::Gems, 15});
    rewards.AddReward(CurrencyBalance{InventoryCurrencyType::XP, 12345, 12345});
    rewards.AddReward(ItemAmount{InventoryItemType::SummoningScroll, 2});
    rewards.AddReward(ItemAmount{InventoryItemType::Gold, 1250});
    rewards.AddReward(ItemAmount{InventoryItemType::HeroDust, 20});
    rewards.AddReward(*Item("dragon_sword", 1));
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
  EXPECT_EQ(Flying(), 5);  // the sword stays
  Shot("rewards_flying");
  Play(3);
  EXPECT_EQ(Flying(), 0);
}

// The exact number of gems is enough. A player who lacks one is told so, and may think again.
TEST_F(RewardsTest, GemsForTime) {
  Begin();
  Give({.hardCurrencyRewards = {{HardCurrencyType::Gems, 49}}});
  std::vector<bool> answers;
  const auto ask = [&] {
    Menu().PushScreen(Which<PayGemForRewardConfirmScreen>("pay_gems_screen"),
                      {.duration = TimeSpan::FromMinutes(120), .rewardAmount = 54321, .gemCost = 50},
                      [&](bool pays) { answers.push_back(pays); });
    Play(0.4f);
  };
  Play(1);
  ask();
  Shot("pay_gems");
  Tap("pay_gems_screen.purchaseButton");
  Play(0.4f);
  Shot("not_enough_gems");
  EXPECT_THAT(answers, testing::IsEmpty());
  Give({.hardCurrencyRewards = {{HardCurrencyType::Gems, 1}}});
  Tap("pay_gems_screen.purchaseButton");
  Play(0.5f);
  ask();
  PressBack();
  Play(0.5f);
  EXPECT_THAT(answers, testing::ElementsAre(true, false));
}

TEST_F(RewardsTest, PricesShowWhatIsMissing) {
  Begin();
  Give({.itemRewards = {{InventoryItemType::Gold, 300}}, .hardCurrencyRewards = {{HardCurrencyType::Gems, 5}}});
  CostsContainer costs;
  costs.AddCosts(ItemAmount{InventoryItemType::Gold, 250});
  costs.AddCosts(ItemAmount{InventoryItemType::UpgradeMaterial, 40});
  costs.AddCosts(HardCurrencyAmount{HardCurrencyType::Gems, 5});
  Play(1);
  Show<CostsDisplay>("costs", {270, 400}).OnShow(costs);
  ShowNotEnough(costs);
  Play(0.3f);
  Shot("costs");
  const auto colorOf = [&](size_t line) { return Board().AllBelow<Label>().at(line)->color; };
  EXPECT_EQ(colorOf(0), colorOf(2));
  EXPECT_EQ(colorOf(1), *content.FindColor("refused_text"));
}

}  // namespace
}  // namespace morvane::views
