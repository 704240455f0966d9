#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "hero_game.h"
#include "rules/heroes/gear/gear_upgrades.h"
#include "rules/heroes/shop/gear_shop_manager.h"

namespace morvane::rules {

using testing::ElementsAre;

struct GearShopTest : testing::Test {
  GearShopTest() {
    for (const GearRarity rarity : {GearRarity::Crude, GearRarity::Common, GearRarity::Rare, GearRarity::Epic}) {
      for (int i = 0; i < 7; ++i) {
        game.DefineGear(std::string(NameOf(rarity)) + std::to_string(i), GearSlotType::Rings, rarity, 1);
      }
    }
    game.shop.dungeonDropList = {{"dungeon_02", GearRarity::Rare}, {"dungeon_03", GearRarity::Epic}};
    game.shop.xpBalance = {{"dungeon_01", InventoryCurrencyType::XP, {}, 50, 75, 25}};
  }
  std::map<std::string, int> CountOffers() {
    std::map<std::string, int> offers;
    for (const GearShopEntryRef& offer : shop.ShopEntries()) ++offers[offer->trackingId];
    return offers;
  }

  HeroGame game;
  GearShopManager shop{game.config, game.db, game.random, game.clock};
};

TEST_F(GearShopTest, StockFollowsTheDungeons) {
  using Offers = std::map<std::string, int>;
  ASSERT_TRUE(shop.UpdateShopStock());
  EXPECT_EQ(CountOffers(), (Offers{{"gear_higher_Common", 4}, {"gear_current_Crude", 4}, {"xp_dungeon_01", 2}}));
  EXPECT_EQ(shop.ShopEntries()[3]->itemId, "3");

  game.Unlock("dungeon_02");
  game.GiveGems(399);
  ASSERT_TRUE(shop.TriggerRestockViaGems());
  EXPECT_EQ(
      CountOffers(),
      (Offers{{"gear_higher_Epic", 4}, {"gear_current_Rare", 6}, {"gear_current_Common", 2}, {"xp_dungeon_01", 2}}));
  EXPECT_EQ(shop.ShopEntries()[0]->salePercentage, 0);
  EXPECT_FALSE(shop.TriggerRestockViaGems());
  EXPECT_EQ(game.Gems(), 199);

  game.Unlock("dungeon_03");
  game.GiveGems(1);
  ASSERT_TRUE(shop.TriggerRestockViaGems());
  const GearShopEntry& sale = *shop.ShopEntries()[0];
  EXPECT_EQ(sale.trackingId, "gear_higher_Epic");
  EXPECT_EQ(sale.salePercentage, 20);
  EXPECT_EQ(sale.costs.hardCurrencyCosts[0].amount, 20);
}

TEST_F(GearShopTest, LastsFromMidnight) {
  const DateTime day = game.clock.LocalNow().Date();
  game.clock.SetUtc(day.ToUtc() + TimeSpan::FromMinutes(23 * 60 + 59));
  ASSERT_TRUE(shop.UpdateShopStock());
  game.clock.SetUtc(day.ToUtc() + TimeSpan::FromSeconds(48 * 3600 - 1));
  EXPECT_TRUE(shop.IsShopStillValid());
  EXPECT_FALSE(shop.UpdateShopStock());
  game.clock.SetUtc(day.ToUtc() + TimeSpan::FromDays(2));
  EXPECT_FALSE(shop.IsShopStillValid());
  EXPECT_TRUE(shop.UpdateShopStock());
}

TEST_F(GearShopTest, AClockThatRanAheadLeavesNoStockForYears) {
  const DateTime now = game.clock.UtcNow();
  game.clock.SetUtc(now.AddDays(400));
  ASSERT_TRUE(shop.UpdateShopStock());
  game.clock.SetUtc(now);
  EXPECT_TRUE(shop.UpdateShopStock());
  EXPECT_LE(shop.GetShopRefreshTimeSpan(), TimeSpan::FromDays(2));
}

TEST_F(GearShopTest, AStockThatIsBornOldIsNotRenewedInEveryFrame) {
  game.shop.restockTimeDays = 0;
  const uint64_t before = game.db.LatestLiveTransaction();
  for (int frame = 0; frame < 100; ++frame) {
    shop.UpdateShopStock();
    game.clock.Advance(0.1);
  }
  EXPECT_EQ(game.db.LatestLiveTransaction(), before + 1);
  game.clock.Advance(60);
  EXPECT_TRUE(shop.UpdateShopStock());
}

TEST_F(GearShopTest, PricesOfCurrencies) {
  for (const auto& [cost, price] : std::vector<std::pair<int32_t, int32_t>>{{75, 68}, {25, 22}, {45, 40}}) {
    const GearShopConfig::CurrencyBalance row = {"", {}, {}, 1, cost, cost};
    EXPECT_EQ(row.GetCostGold(0.9f).itemCosts[0].amount, price);
    EXPECT_EQ(row.GetCostGems(0.9f).hardCurrencyCosts[0].amount, price);
  }
  EXPECT_EQ(game.shop.CurrencySalePercentage(), 10);
  game.shop.currencySaleMultiplier = 0.85f;
  EXPECT_EQ(game.shop.CurrencySalePercentage(), 14);
}

TEST_F(GearShopTest, EachOfferIsSoldOnce) {
  ASSERT_TRUE(shop.UpdateShopStock());
  const GearShopEntryRef item = shop.ShopEntries()[4];
  const GearShopEntryRef xp = shop.ShopEntries()[8];
  EXPECT_FALSE(shop.TriggerPurchaseEntry(*item));
  game.GiveItem(InventoryItemType::Gold, 10000);
  game.GiveItem(InventoryItemType::UpgradeMaterial, 1000);
  game.SetCurrency(InventoryCurrencyType::XP, 1000);

  ASSERT_TRUE(shop.TriggerPurchaseEntry(*item));
  const GearRef bought = game.gearManager.All().at(0).data;
  ASSERT_EQ(TriggerUpgradeGear(game.gearManager, *bought), UpgradeResults::OK);
  EXPECT_FALSE(shop.TriggerPurchaseEntry(*item));
  EXPECT_EQ(game.gearManager.All().at(0).data->level, 2);

  const auto rewards = shop.TriggerPurchaseEntry(*xp);
  ASSERT_TRUE(rewards);
  EXPECT_EQ(game.Currency(InventoryCurrencyType::XP), 1050);
}

TEST_F(GearShopTest, OldOffersAreGone) {
  ASSERT_TRUE(shop.UpdateShopStock());
  const GearShopEntryRef old = shop.ShopEntries()[4];
  game.GiveGems(200);
  game.GiveItem(InventoryItemType::Gold, 1000);
  ASSERT_TRUE(shop.TriggerRestockViaGems());
  EXPECT_FALSE(shop.TriggerPurchaseEntry(*old));
  for (const GearShopEntryRef& offer : shop.ShopEntries()) EXPECT_EQ(offer->purchaseCount, 0);
  EXPECT_EQ(game.Item(InventoryItemType::Gold), 1000);
}

}  // namespace morvane::rules
