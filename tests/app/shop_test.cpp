// Purchases and videos in the whole game, where a server is away, a scene ends or the player leaves.
#include "game_test.h"
#include "ui/controls/button.h"
#include "ui/screens/back_button.h"
#include "views/common/screen_links.h"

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

}  // namespace
}  // namespace morvane::app
