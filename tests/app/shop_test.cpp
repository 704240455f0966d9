// Purchases and videos in the whole game, where a server is away, a scene ends or the player leaves.
#include "game_test.h"
#include "gamestate/transactions/boosts.h"
#include "rules/shop/videos/video_boosts.h"
#include "ui/controls/button.h"
#include "ui/screens/back_button.h"
#include "views/common/screen_links.h"
#include "views/shop/shop_check.h"

namespace morvane::app {
namespace {

struct ShopTest : GameTest {
  void OpenStoreBox() {
    Play(3);
    Open(ScreenLink::Shop);
    Play(0.5f);
    Tap("gem_shop.buyButton");
    Play(0.6f);
    ASSERT_TRUE(IsShown("store_box"));
  }
  int32_t Gems() { return game->database.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems); }
};

TEST_F(ShopTest, AServerThatIsAwayLocksNobodyOut) {
  settings.server = "ws://127.0.0.1:1";
  Start();
  OpenStoreBox();
  Tap("store_box.okButton");
  Play(15);
  EXPECT_EQ(Gems(), 80);
  BackButtonStack::Instance()->Notify();
  Tap("gem_shop.closeButton");
  Play(1);
  EXPECT_TRUE(IsShown("purchase_sync"));
  EXPECT_TRUE(IsShown("gem_shop"));

  Play(15);
  EXPECT_FALSE(IsShown("purchase_flow"));
  EXPECT_FALSE(game->idleReward.IsIdleRewardBlocked());
  EXPECT_EQ(game->store.OpenSales().size(), 1u);
  game->database.ApplyAckTransactions(game->database.LatestLiveTransaction());
  Play(0.2f);
  EXPECT_TRUE(game->store.OpenSales().empty());
}

TEST_F(ShopTest, WhatIsPaidButCannotBeSavedArrivesLater) {
  Start();
  OpenStoreBox();
  files.failAt = files.steps + 2;  // the store still gets it into its books
  Tap("store_box.okButton");
  Play(5);
  Tap("refused_box.okButton");
  Play(1);
  EXPECT_TRUE(IsShown("purchase_delayed"));
  EXPECT_EQ(Gems(), 0);
  EXPECT_EQ(game->store.OpenSales().size(), 1u);

  Tap("purchase_delayed.okButton");
  Play(0.5f);
  EXPECT_FALSE(IsShown("purchase_flow"));

  files.failAt = -1;
  Play(11);
  EXPECT_EQ(Gems(), 80);
  EXPECT_TRUE(game->store.OpenSales().empty());
}

// The clock is set back while the second video runs, so its gems are not due.
TEST_F(ShopTest, NoGemsFlyThatWereNotPaid) {
  Start();
  Play(3);
  Open(ScreenLink::Shop);
  Play(0.5f);
  Tap("gem_shop.adButton");
  Play(5.5f);
  EXPECT_TRUE(IsShown("reward_flight"));
  Play(3);
  const int32_t before = Gems();
  Tap("gem_shop.adButton");
  clock.SetUtc(clock.UtcNow().AddDays(-1));
  Play(5.5f);
  EXPECT_EQ(Gems(), before);
  EXPECT_FALSE(IsShown("reward_flight"));
}

TEST_F(ShopTest, AQuestionEndsWithItsScene) {
  Start();
  OpenStoreBox();
  game->ui.lifecycle.SwitchState(SceneMapping::Dungeon);
  OpenStoreBox();
  Tap("store_box.okButton");
  Play(0.2f);  // without a server there is nothing to wait for
  EXPECT_FALSE(IsShown("purchase_flow"));
  EXPECT_EQ(Gems(), 80);
  EXPECT_TRUE(game->store.OpenSales().empty());
}

TEST_F(ShopTest, TwoFingersGetOneRewardForOneVideo) {
  Start();
  Play(5);
  Open(ScreenLink::Shrines);
  Play(0.5f);
  for (SceneObject* button : FindParts(game->engine.world.Root(), "shrines_with_bonus.adButton")) {
    button->Get<StatefulButton>()->Clicked();
  }
  EXPECT_TRUE(game->idleReward.IsIdleRewardBlocked());
  Play(7);
  Play(2);
  EXPECT_EQ(game->database.Live().inventory.globalBoosts.boosts.size(), 1u);
  EXPECT_FALSE(game->idleReward.IsIdleRewardBlocked());  // the next time away is paid
}

TEST_F(ShopTest, SlimesBringExperienceOrValor) {
  for (const bool isGolden : {false, true}) {
    Start();
    game->backend.remote.Set("adBubble.limiter.timeMultiplier", 0.01);
    const_cast<AdConfig&>(*game->content.Find<AdConfig>("videos")).adRewardCalculationConfig.goldSlimeChance =
        isGolden ? 1 : -1;
    for (const char* name : {"xp_bubble", "valor_bubble"}) {
      const_cast<AdBubbleConfig&>(*game->content.Find<AdBubbleConfig>(name)).condition.Clear();
    }
    Play(8);
    Tap(isGolden ? "gold_slime_button" : "slime_button");
    Play(0.5f);
    Tap(isGolden ? "valor_bubble_box.adButton" : "xp_bubble_box.adButton");
    Play(7);
    const InventoryCurrencies& wallet = game->database.Live().inventory.currencies;
    EXPECT_GT(wallet.GetCurrency(InventoryCurrencyType::XP), 0);
    EXPECT_EQ(wallet.GetCurrency(InventoryCurrencyType::Valor) > 0, isGolden);
    Close();
  }
}

TEST_F(ShopTest, TheCheckFindsBoostsAndValuesThatAreMissing) {
  Start();
  Play(1);
  auto& boosts = const_cast<AdBoostConfig&>(*game->content.Find<AdBoostConfig>("boosts"));
  boosts.timedAdBoostConfigList.erase(boosts.timedAdBoostConfigList.begin());
  boosts.timedSessionAdBoostConfig.pop_back();
  const_cast<TimedAdBoostConfig&>(*boosts.GetTimesAdBoostConfig(GlobalBoostType::Boost_Shield)).boostFactor = 2;
  CheckShop(game->engine, game->content);
  std::string found;
  for (const std::string& line : game->content.problems.Lines()) found += line + "\n";
  for (const char* mistake : {"Boost_Cash", "Boost_FastConversion", "desc: needs ##2##"}) {
    EXPECT_NE(found.find(mistake), std::string::npos) << mistake << " is not in\n" << found;
  }
}

#ifdef __SANITIZE_ADDRESS__
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*, size_t),
                                                         void (*freed)(const volatile void*));
thread_local int allocations = 0;

// Time passes, so the few frames in which a timer shows the next second, or the dungeon pays, are not quiet ones.
TEST_F(ShopTest, WaitingCostsNoMemory) {
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { ++allocations; },
                                            [](const volatile void*) {});
  Start();
  Play(3);
  ASSERT_TRUE(
      game->database.ApplyTransaction(TimedEventsStartTransaction{"beginner_offer", ToUnixtime(clock.UtcNow())}));
  ASSERT_TRUE(ExtendBoost(*game->rules, GlobalBoostType::Boost_Cash, BoostPlace::Shrine));
  clock.Advance(600);  // every bubble is due, and asks each second whether it may come
  const auto countBusyFrames = [this] {
    Play(2);
    int busy = 0;
    for (int frame = 0; frame < 120; ++frame) {
      clock.Advance(1 / 60.);
      allocations = 0;
      game->engine.Frame(1 / 60.f, false);
      busy += allocations > 0;
    }
    return busy;
  };
  EXPECT_LE(countBusyFrames(), 8);
  for (const ScreenLink link : {ScreenLink::Shrines, ScreenLink::Shop, ScreenLink::SpecialOffer}) {
    Open(link, {.id = "beginner_offer"});
    EXPECT_LE(countBusyFrames(), 8) << static_cast<int>(link);
  }
}
#endif

}  // namespace
}  // namespace morvane::app
