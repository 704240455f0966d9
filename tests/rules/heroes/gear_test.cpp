#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "hero_game.h"
#include "rules/heroes/gear/gear_drops.h"
#include "rules/heroes/gear/gear_equip.h"
#include "rules/heroes/gear/gear_filter.h"
#include "rules/heroes/gear/gear_upgrades.h"
#include "rules/heroes/reward_creation.h"

namespace morvane::rules {

using testing::ElementsAre;
using testing::IsEmpty;
using enum GearSlotType;

struct GearTest : testing::Test {
  HeroGame game;
  GearManager& gear = game.gearManager;
  const GearItemConfig& sword = game.DefineGear("sword", Weapon, GearRarity::Crude, 10);
  const GearItemConfig& blade = game.DefineGear("blade", Weapon, GearRarity::Common, 20);
  const GearItemConfig& ring = game.DefineGear("ring", Rings, GearRarity::Crude, 0);

  GearRef Worn(const HeroRef& hero, GearSlotType slot) {
    const OwnedGear* item = gear.GetGear(*hero, slot);
    return item ? item->data : nullptr;
  }
};

// ---- who wears what

TEST_F(GearTest, AutoEquipTakesTheStrongestThatIsFree) {
  const HeroRef hero = game.AddHero(game.squire);
  const HeroRef other = game.AddHero(game.drummer);
  const HeroRef witch = game.AddHero(game.witch);
  const GearRef weak = game.AddGear(sword);
  const GearRef first = game.AddGear(sword, 2);
  const GearRef second = game.AddGear(sword, 2);
  const GearRef best = game.AddGear(blade);
  const GearRef worthless = game.AddGear(ring);
  EXPECT_TRUE(Equip(gear, *other, Weapon, best->instanceId));

  EXPECT_FALSE(HasAvailableItemForSlot(gear, Weapon, *witch));
  EXPECT_TRUE(HasAvailableItemForSlot(gear, Weapon, *hero));
  EXPECT_FALSE(HasAvailableItemForSlot(gear, Weapon, *other));
  EXPECT_TRUE(AutoEquip(gear, *hero));
  EXPECT_EQ(Worn(hero, Weapon), first);
  EXPECT_EQ(Worn(hero, Rings), nullptr);
  EXPECT_TRUE(HasAvailableItemForSlot(gear, Rings, *hero));  // better than nothing, says the marker

  EXPECT_TRUE(Equip(gear, *hero, Weapon, second->instanceId));
  EXPECT_FALSE(AutoEquip(gear, *hero));  // as strong as the other
  EXPECT_TRUE(Equip(gear, *hero, Weapon, best->instanceId));
  EXPECT_EQ(Worn(other, Weapon), nullptr);
  EXPECT_THAT(gear.GetGear(*hero), ElementsAre(best));
  EXPECT_TRUE(UnEquipAll(gear, *hero));
  EXPECT_THAT(gear.GetGear(*hero), IsEmpty());
}

TEST_F(GearTest, NobodyTakesGearFromTheHeroesOfALabyrinth) {
  const HeroRef hero = game.AddHero(game.squire);
  const GearRef item = game.AddGear(sword);
  ASSERT_TRUE(Equip(gear, *hero, Weapon, item->instanceId));
  HeroData support = *hero;
  support.isSupportHero = true;
  EXPECT_FALSE(UnEquip(gear, support, Weapon));
  EXPECT_FALSE(Equip(gear, HeroData("gone", "squire", 1, Rarity::Common), Weapon, item->instanceId));
  EXPECT_EQ(Worn(hero, Weapon), item);
}

TEST_F(GearTest, Lists) {
  const HeroRef hero = game.AddHero(game.squire);
  const GearRef crude = game.AddGear(sword, 3);
  const GearRef jewel = game.AddGear(ring, 3);
  const GearRef common = game.AddGear(blade);
  const GearRef twin = game.AddGear(blade);
  const GearRef refined = game.AddGear(blade, 1, true);
  ASSERT_TRUE(Equip(gear, *hero, Weapon, common->instanceId));
  EXPECT_THAT(GearFilter(gear).OrderByDefault().Get(), ElementsAre(refined, common, twin, crude, jewel));
  EXPECT_THAT(GearFilter(gear).FilterByEquipped().Get(), ElementsAre(common));
  EXPECT_THAT(GearFilter(gear).FilterByGearRestrictions(Weapon, game.drummer).FilterByNoOwner().OrderByPower().Get(),
              ElementsAre(refined, twin, crude));
  EXPECT_THAT(GearFilter(gear).FilterByGearRestrictions(Weapon, game.witch).Get(), IsEmpty());
}

TEST_F(GearTest, WhatIsDearIsNotSuggestedToBeDismantled) {
  const GearRef rare = game.AddGear(blade), crude = game.AddGear(sword), useless = game.AddGear(ring);
  const GearRef upgraded = game.AddGear(sword, 2), refined = game.AddGear(sword, 1, true);
  GearData enchanted = sword.GenerateGearData(game.random);
  enchanted.enchantments = {{HeroAttributeType::MaxHealth, 50, 3}};
  const GearRef epic = game.AddGear(game.DefineGear("crown", Rings, GearRarity::Epic, 0));
  EXPECT_THAT(SuggestGearToDismantle(gear), ElementsAre(useless, crude, rare));
  for (const GearData& dear : {*upgraded, *refined, enchanted, *epic}) EXPECT_TRUE(IsDear(gear, dear));
}

// Stored by another version of the game.
TEST_F(GearTest, UnknownKindsAreOnlyStored) {
  const HeroRef hero = game.AddHero(game.squire);
  game.Give({.gearRewards = {{"old", "no longer made", 1, false, {}, {}}}});
  GearData strange = sword.GenerateGearData(game.random);
  strange.enchantments = {{HeroAttributeType::MaxHealth, 50, 3}};
  game.Give({.gearRewards = {strange}});
  const double power = game.heroes.GetPower(*hero);
  game.Apply(HeroGearSetTransaction{hero->id, Armor, "old"});
  ASSERT_TRUE(Equip(gear, *hero, Weapon, strange.instanceId));

  EXPECT_EQ(GearFilter(gear).Get().size(), 1u);
  EXPECT_EQ(game.heroes.GetPower(*hero), power);  // without an attack, strength does not count
  EXPECT_EQ(gear.GetGear(*hero).size(), 1u);
  EXPECT_EQ(CanUpgrade(gear, {"old", "no longer made", 1, false, {}, {}}), UpgradeResults::FAIL_NOT_STORED);
  EXPECT_EQ(game.Live().inventory.gear.gearDataList.size(), 2u);
}

// ---- better

TEST_F(GearTest, TheWayOfAnItem) {
  const GearRef item = game.AddGear(sword);
  EXPECT_EQ(TriggerUpgradeGear(gear, *item), UpgradeResults::FAIL_COSTS);
  game.GiveItem(InventoryItemType::Gold, 1000);
  game.GiveItem(InventoryItemType::UpgradeMaterial, 1000);
  game.GiveGems(33);
  EXPECT_TRUE(ShouldShowLevelUpBadge(gear, *item));
  EXPECT_EQ(TriggerUpgradeGear(gear, *item), UpgradeResults::OK);
  EXPECT_FALSE(ShouldShowRefinementBadge(gear, *item));
  EXPECT_EQ(TriggerUpgradeGear(gear, *item), UpgradeResults::OK);
  EXPECT_EQ(TriggerUpgradeGear(gear, *item), UpgradeResults::FAIL_MAX_LEVEL_REFINE);
  EXPECT_EQ(game.Item(InventoryItemType::Gold), 1000 - 2 * 3);
  EXPECT_EQ(game.Item(InventoryItemType::UpgradeMaterial), 1000 - 10 - 15);
  EXPECT_TRUE(ShouldShowRefinementBadge(gear, *item));

  EXPECT_EQ(TriggerEnchantGear(gear, *item, game.random), EnchantmentResults::FAIL_NOT_REFINED);
  EXPECT_EQ(TriggerRefineGear(gear, *item), RefineResults::OK);
  EXPECT_EQ(TriggerRefineGear(gear, *item), RefineResults::FAIL_ALREADY_REFINED);
  EXPECT_EQ(TriggerEnchantGear(gear, *item, game.random), EnchantmentResults::FAIL_NOT_MAX_LEVEL);
  while (TriggerUpgradeGear(gear, *item) == UpgradeResults::OK) {}
  EXPECT_EQ(item->level, 5);
  EXPECT_EQ(CanUpgrade(gear, *item), UpgradeResults::FAIL_MAX_LEVEL);

  EXPECT_TRUE(ShouldShowEnchantmentBadge(gear, *item));
  EXPECT_EQ(TriggerEnchantGear(gear, *item, game.random), EnchantmentResults::OK);
  ASSERT_EQ(item->enchantments.size(), 1u);
  const GearEnchantmentData enchantment = item->enchantments[0];
  EXPECT_EQ(enchantment.type, HeroAttributeType::Dodge);
  EXPECT_DOUBLE_EQ(enchantment.effect, 0.1 + 0.1 * enchantment.step);
  EXPECT_EQ(game.Gems(), 3);
  EXPECT_EQ(TriggerEnchantGear(gear, *item, game.random), EnchantmentResults::FAIL_MISSING_GEMS);
  game.GiveGems(1);
  EXPECT_EQ(TriggerEnchantGear(gear, *item, game.random), EnchantmentResults::OK);  // another one is cheaper
  EXPECT_EQ(game.Gems(), 0);
  EXPECT_EQ(item->enchantments.size(), 1u);
}

TEST_F(GearTest, RefusalsPayNothing) {
  const GearRef item = game.AddGear(sword);
  game.GiveItem(InventoryItemType::Gold, 1000);
  game.GiveItem(InventoryItemType::UpgradeMaterial, 1000);
  game.GiveGems(100);
  game.BreakDisk();
  EXPECT_EQ(TriggerUpgradeGear(gear, *item), UpgradeResults::FAIL_NOT_STORED);
  EXPECT_EQ(TriggerRefineGear(gear, *item), RefineResults::FAIL_NOT_STORED);
  EXPECT_EQ(DismantleGear(gear, {item}), nullptr);
  EXPECT_EQ(item->level, 1);
  EXPECT_EQ(game.Gems(), 100);
}

TEST_F(GearTest, DismantlingPaysOnce) {
  const HeroRef hero = game.AddHero(game.squire);
  const GearRef item = game.AddGear(sword, 3);
  ASSERT_TRUE(Equip(gear, *hero, Weapon, item->instanceId));
  const std::vector<GearRef> twice = {item, item};
  EXPECT_TRUE(DismantleGear(gear, twice));
  EXPECT_EQ(game.Item(InventoryItemType::UpgradeMaterial), 6 + 12);
  EXPECT_THAT(hero->gear, IsEmpty());
  EXPECT_TRUE(DismantleGear(gear, {item})->itemRewards.empty());
  EXPECT_EQ(game.Item(InventoryItemType::UpgradeMaterial), 18);
}

// ---- drops and rewards

TEST_F(GearTest, DropsAsPromised) {
  GearDropConfig drops;
  drops.dungeonDropList = {{{0.1, 0.05}, {{GearRarity::Crude, 3}, {GearRarity::Common, 1}}}};
  GameDatabase db;
  RandomState& streak = db.statistics.random.GetState("here");
  std::map<GearRarity, int> dropped;
  constexpr int kCount = 100'000;
  for (int i = 0; i < kCount; ++i) {
    const auto items = drops.RollRandomDungeonAreaBattleReward(game.gear, db, 0, "here", game.random);
    items ? streak.Reset() : streak.Increase();
    if (items) ++dropped[items->at(0).creationRarity];
  }
  const double all = dropped[GearRarity::Crude] + dropped[GearRarity::Common];
  EXPECT_NEAR(all / kCount, NominalChance({0.1, 0.05}), 0.005);
  EXPECT_NEAR(dropped[GearRarity::Common] / all, 0.25, 0.01);
  EXPECT_FALSE(drops.RollRandomDungeonAreaBattleReward(game.gear, db, 99, "here", game.random));
}

TEST_F(GearTest, GoldOfEnemies) {
  GearDropConfig drops;
  drops.baseRarityGoldDrop = {{Rarity::Common, 1}, {Rarity::Epic, 10}};
  drops.fusionRarityGoldDrop = {{Rarity::Common, 3}};
  const Waves waves = {{{"", &game.squire, 25, Rarity::Common}, {"", {}, 90, Rarity::Common}},
                       {{"", &game.dragon, 9, Rarity::Epic}}};
  EXPECT_EQ(drops.GetGoldDrop(waves), (1 + 3 + 2) + 10);
  drops.levelGoldDivisor = 0;
  EXPECT_EQ(drops.GetGoldDrop(waves), 14);
}

TEST_F(GearTest, RewardsOfDesigners) {
  game.SetCurrency(InventoryCurrencyType::XP, 100);
  RewardConfig reward;
  reward.itemRewards = {{InventoryItemType::Gold, 5}};
  reward.currencyRewards = {{InventoryCurrencyType::XP, 10}};
  reward.heroRewards = {{"witch", Rarity::Epic, 4}};
  reward.gearDynamicRewards = {{9}};  // there is nothing above common
  reward.gearSpecificRewards = {&ring};
  RewardsContainer bundle = CreateRewardsContainer(reward, game.config, game.Live(), game.random);
  AddToRewardsContainer(bundle, reward, game.config, game.Live(), game.random);
  ASSERT_EQ(bundle.gearRewards.size(), 4u);
  EXPECT_EQ(bundle.gearRewards[0].gearId, "blade");
  EXPECT_EQ(bundle.gearRewards[1].gearId, "ring");
  EXPECT_NE(bundle.heroRewards[0].id, bundle.heroRewards[1].id);
  game.Give(bundle);
  EXPECT_EQ(game.Currency(InventoryCurrencyType::XP), 120);
}

}  // namespace morvane::rules
