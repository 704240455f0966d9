#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/storage/binary_archive.h"
#include "gamestate/classes.h"
#include "gamestate/records/inventory.h"
#include "gamestate/tables/gear_config.h"
#include "gamestate/tables/hero_tables.h"
#include "gamestate/tables/premium_products.h"
#include "raw.h"

using namespace morvane::gamestate;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

TEST(DynamicRewards, OneOfEachGroup) {
  RewardConfig a, b, c;
  DynamicRewardConfig config;
  config.rewardsGiven = 3;
  config.dynamicRewardItems = {{5, "one", &a}, {5, "one", &b}, {1, "two", &c}};
  Random random(7);
  for (int i = 0; i < 50; ++i) EXPECT_EQ(config.GetRewards(random).size(), 2u);

  config.rewardsGiven = 1;
  config.dynamicRewardItems = {{1, "one", &a}, {1, "two", &b}};
  int first = 0;
  for (int i = 0; i < 1000; ++i) first += config.GetRewards(random).front() == &a;
  EXPECT_NEAR(first, 500, 100);  // the last ticket is drawn as often as any
}

TEST(RewardConfig, StoredCurrenciesHaveNoFraction) {
  const CurrencyReward reward{InventoryCurrencyType::Valor, 2.9};
  EXPECT_EQ(ToBytes(reward), Raw(1, 2, 2).text);
  EXPECT_EQ(reward.amount, 2.9);
}

TEST(PremiumProducts, AreFoundByAnyId) {
  PremiumPurchaseConfig noAds, gems;
  noAds.productId = "no_ads";
  noAds.androidProductId = "com.store.no_ads";
  gems.productId = "gems";
  PremiumProducts products;
  products.nonConsumables = {&noAds};
  products.consumables = {&gems};
  EXPECT_EQ(products.GetConfigById("gems"), &gems);
  EXPECT_EQ(products.GetConfigById(""), nullptr);  // though both have no id in the other store

  InventoryPremiumPurchases purchases;
  purchases.AddNonConsumable("com.store.no_ads", "1", {});
  EXPECT_TRUE(purchases.HasPurchasedNonConsumable(products, noAds));
  EXPECT_FALSE(purchases.HasPurchasedNonConsumable(products, gems));
}

TEST(PremiumProducts, CannotSellGear) {
  GearItemConfig sword;
  RewardConfig reward;
  reward.name = "starter_pack";
  reward.gearSpecificRewards = {&sword};
  PremiumPurchaseConfig product;
  product.rewardConfig = &reward;
  Problems problems;
  product.Check(problems);
  ASSERT_EQ(problems.Lines().size(), 1u);
  EXPECT_THAT(problems.Lines()[0], HasSubstr("starter_pack holds gear"));
}

TEST(GearConfig, WhatAnItemIsWorth) {
  AssetStore store;
  store.AddClasses(GamestateAssets());
  store.AddFile("gear/sword.yaml", R"(
class: GearItemConfig
slot: Weapon
rarity: Crude
classRestriction: Warrior
balancing:
  Linear MaxHealth: {baseValue: 100, increment: 100, levelOffset: 1}
  Linear Strength: {baseValue: 10, increment: 10, levelOffset: 1}
  Const CriticalChance: 0.5
)");
  store.AddFile("gear/gear_main.yaml", R"(
class: GearMainConfig
gearItemConfig: gear/
gearSlotConfig: {Weapon: Blade}
gearRarityConfig:
  Crude: {rarityName: Rusty, maxLevel: 10, Linear upgradeCostGold: {baseValue: 10.9, increment: 1}, Const upgradeCostMaterial: 2}
gearEnchantmentConfig:
  Dodge: {minValue: 0.1, maxValue: 0.5, steps: 4}
)");
  store.Read();
  store.Check();
  EXPECT_THAT(store.problems.Lines(), IsEmpty());
  const GearMainConfig& gear = *store.Find<GearMainConfig>("gear_main");
  const GearItemConfig& sword = *gear.GetGearConfig("sword");

  EXPECT_EQ(gear.GetPowerLevel({"1", "sword", 1, false, {}, {}}), 10 + 10 + 15);
  EXPECT_EQ(gear.GetPowerLevel({"1", "unknown", 1, false, {}, {}}), 0);
  EXPECT_DOUBLE_EQ(gear.GetValue(sword, HeroAttributeType::Strength, 2, true), 22);
  EXPECT_EQ(gear.GetValue(sword, HeroAttributeType::Dodge, 2, true), 0);
  EXPECT_DOUBLE_EQ(gear.GetEffectValue({HeroAttributeType::Dodge, 9, 4}), 0.5);  // not what was rolled once

  EXPECT_EQ(gear.GetItemTypeDescription({"1", "sword", 1, true, {}, {}}), "Rusty+ / Blade");

  const GearRarityConfig& crude = *gear.GetRarityConfig(GearRarity::Crude);
  EXPECT_EQ(crude.GetAggregatedGoldCost(1), 0);
  EXPECT_EQ(crude.GetAggregatedGoldCost(3), 11 + 12);
}

TEST(HeroTables, AreWrittenByName) {
  AssetStore store;
  store.AddClasses(GamestateAssets());
  store.AddFile("pictures/sword.svg");
  store.AddFile("heroes/hero_tables.yaml", R"(
class: HeroTables
factions:
  Lux: {name: Lux, icon: sword, advantageList: {Inferna: 1.5}}
attributes:
  Dodge: {name: Dodge, sprite: sword, clampValue: true, maxValue: 0.75}
damageTypes: {Physical: sword}
)");
  store.Read();
  EXPECT_THAT(store.problems.Lines(), IsEmpty());
  const HeroTables& tables = *store.Find<HeroTables>("hero_tables");
  EXPECT_EQ(tables.GetConfig(Faction::Lux)->GetDamageBonus(Faction::Inferna), 1.5);
  EXPECT_EQ(tables.GetConfig(Faction::Lux)->GetDamageBonus(Faction::Terra), 1);
  EXPECT_EQ(tables.GetConfig(HeroAttributeType::Dodge)->maxValue, 0.75);
  EXPECT_TRUE(tables.GetConfig(DamageType::Physical)->icon);
  store.Check();
  EXPECT_THAT(store.problems.Lines(), Contains(HasSubstr("lacks Rare")));
}

TEST(HeroTables, AttributesAsThePlayerReadsThem) {
  HeroAttributeConfig dodge;
  dodge.isPercentageValue = true;
  dodge.clampValue = true;
  dodge.maxValue = 0.75;
  EXPECT_EQ(dodge.Clamp(0.9), 0.75);
  EXPECT_EQ(dodge.Clamp(-0.1), 0);
  EXPECT_EQ(dodge.FormattedValueString(0.25, true), "25<size=-3>%</size>");
  EXPECT_EQ(dodge.FormattedValueModificationString(0.25, false, true, true, false), "+75<size=-3>%</size>");

  HeroAttributeConfig speed;
  speed.isInversedValue = true;
  speed.attributeDisplayOffset = 5;
  EXPECT_EQ(speed.FormattedValueString(1.5, true), "3.5");
  EXPECT_EQ(speed.FormattedValueModificationString(-0.5, true, true, false, true), "50");
}

TEST(Rarities, TheirOrder) {
  EXPECT_EQ(ToBaseRarity(Rarity::EpicPlus), Rarity::Epic);
  EXPECT_EQ(ToBaseRarity(Rarity::Unknown), Rarity::Common);
  EXPECT_EQ(ToBaseRarity(static_cast<Rarity>(99)), Rarity::Mythical);
  EXPECT_EQ(ConvertToValidRarity(static_cast<Rarity>(-3)), Rarity::Common);
  EXPECT_EQ(ConvertToValidRarity(Rarity::Legendary), Rarity::EpicPlus);
  EXPECT_EQ(LimitToMaxRarity(Rarity::Unknown), Rarity::Unknown);
  EXPECT_GT(double{GetFactor(Rarity::CommonPlus)}, 1.1);
  EXPECT_EQ(GetFactor(static_cast<Rarity>(99)), 0);
  EXPECT_EQ(ShiftRarity(GearRarity::Common, -3), GearRarity::Crude);
  EXPECT_EQ(ShiftRarity(GearRarity::Epic, 1), GearRarity::Epic);
}

}  // namespace
