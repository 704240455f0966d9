/*
 * Checks purchases in the labyrinth shop, the renewal of its stock, and that a refused purchase
 * costs nothing. The fixture builds one item paid in ancient coins and one paid in gems, fills the
 * wallet and opens a first stock, from which the week is counted. The manager reads configuration,
 * clock and database through the game, so tests change those between calls.
 */
#include "foundation/content/problems.h"
#include "village_game.h"

namespace morvane::rules {
namespace {

struct LabyrinthShopTest : VillageGame {
  LabyrinthShopTest() {
    shopConfig.restockGemCost = 100;
    fighter.itemId = "fighter";
    fighter.heroConfig = SmallVillage().Find<HeroConfig>("fighter");
    fighter.ancientCoinCost = 30;
    bundle.itemId = "bundle";
    bundle.reward = &reward;
    bundle.gemCost = 40;
    bundle.stockSize = 2;
    Give({.itemRewards = {{InventoryItemType::AncientCoin, 70}}});
    GiveGems(150);
    shop.UpdateShopStock();
  }
  int32_t Coins() const { return Wallet().GetItem(InventoryItemType::AncientCoin); }

  // A copy, so that a test can add to the reward without changing the store shared by the other
  // tests.
  RewardConfig reward = *SmallVillage().Find<RewardConfig>("some_material");
  LabyrinthShopSummonSpecificItem fighter;
  LabyrinthShopItemReward bundle;
  const LabyrinthShopManager shop{*game};
};

TEST_F(LabyrinthShopTest, TheStockIsRenewedAfterAWeekOrForGems) {
  const std::optional<HeroData> hero = shop.Purchase(fighter);
  ASSERT_TRUE(hero);
  EXPECT_TRUE(db.Live().inventory.heroes.GetHero(hero->id));
  EXPECT_EQ(Coins(), 40);

  // One second short of the week the fighter is still sold out; the 40 coins left would pay for
  // it.
  clock.Advance(7 * 24 * 3600 - 1);
  shop.UpdateShopStock();
  EXPECT_FALSE(shop.Purchase(fighter));
  clock.Advance(1);
  shop.UpdateShopStock();
  EXPECT_TRUE(shop.Purchase(fighter));

  clock.Advance(3600);
  EXPECT_TRUE(shop.TriggerRestockViaGems());
  EXPECT_FALSE(shop.TriggerRestockViaGems());
  // The restock starts a full week again, although an hour of the last one had passed.
  EXPECT_EQ(shop.GetShopRefreshTimeSpan(), TimeSpan::FromDays(7));
  EXPECT_TRUE(shop.IsInStock(fighter));
  EXPECT_FALSE(shop.Purchase(fighter));  // ten coins are left
}

TEST_F(LabyrinthShopTest, AStockLastsADayAtLeast) {
  shopConfig.numberOfDaysUntilReset = 0;
  EXPECT_TRUE(shop.IsShopStillValid());
}

TEST_F(LabyrinthShopTest, NothingIsPaidForWhatCannotBeGiven) {
  EXPECT_TRUE(shop.Purchase(bundle));
  EXPECT_EQ(Xp(), 20);
  EXPECT_EQ(shop.RemainingStock(bundle), 1);

  // The shop cannot hand out this gear, so it refuses the whole bundle, and Check reports the same
  // to whoever edits the content.
  reward.gearSpecificRewards.push_back(SmallVillage().Find<GearItemConfig>("rusty_sword"));
  EXPECT_FALSE(shop.Purchase(bundle));
  Problems problems;
  bundle.Check(problems);
  EXPECT_FALSE(problems.Empty());

  LabyrinthShopSummonPoolItem nobody;
  nobody.ancientCoinCost = 30;
  EXPECT_FALSE(shop.Purchase(nobody));
  FillDisk();
  EXPECT_FALSE(shop.Purchase(fighter));
  // Only the first bundle was paid for, 150 - 40; the three refusals took neither gems nor coins.
  EXPECT_EQ(Gems(), 110);
  EXPECT_EQ(Coins(), 70);
}

}  // namespace
}  // namespace morvane::rules
