#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "hero_game.h"
#include "rules/heroes/compare_ids.h"
#include "rules/heroes/roster/hero_dismissal.h"
#include "rules/heroes/roster/hero_leveling.h"

namespace morvane::rules {

using testing::ElementsAre;

TEST(Roster, OrderOfPickers) {
  HeroGame game;
  const HeroRef rareInFormation = game.AddHero(game.witch, 30);
  const HeroRef first = game.AddHero(game.squire, 5);
  const HeroRef epicInFormation = game.AddHero(game.dragon, 1);
  const HeroRef twin = game.AddHero(game.squire, 5);
  const HeroRef drummer = game.AddHero(game.drummer, 5);
  const HeroRef higher = game.AddHero(game.drummer, 6);
  const HeroRef epic = game.AddHero(game.dragon, 50);
  game.Give({.heroRewards = {HeroData("x", "of another version", 99, Rarity::Epic)}});
  game.Apply(HeroFormationSet({rareInFormation->id, "", epicInFormation->id}));
  EXPECT_THAT(game.heroes.GetOrderedHeroList(),
              ElementsAre(epicInFormation, rareInFormation, epic, higher, first, twin, drummer));
  EXPECT_THAT(game.heroes.GetWasteHeroes(), ElementsAre(first, twin, drummer, higher));
  EXPECT_EQ(game.heroes.GetMaxLevel(), 50);
}

TEST(Roster, LabyrinthHeroesJoin) {
  HeroGame game;
  const HeroRef own = game.AddHero(game.squire, 5);
  LabyrinthRewardsContainer found;
  found.id = "labyrinth";
  found.heroRewards = {HeroData("support", "dragon", 1, Rarity::Epic)};
  GameDatabase db = game.Live();
  found.ApplyRewards(db);
  db.user = {"player", "secret"};
  db.labyrinth.databaseVersion = 1;
  ASSERT_TRUE(game.db.RestoreFromServer(db));
  game.running.Boot();

  const HeroList heroes = game.heroes.GetOrderedHeroList("labyrinth");
  ASSERT_EQ(heroes.size(), 2u);
  EXPECT_TRUE(heroes[0]->isSupportHero);
  EXPECT_EQ(heroes[1]->id, own->id);
  EXPECT_EQ(game.heroes.GetOrderedHeroList().size(), 1u);
  EXPECT_EQ(game.heroes.GetOrderedHeroList("never entered").size(), 1u);
}

TEST(Roster, MainHeroes) {
  HeroGame game;
  EXPECT_EQ(game.heroes.GetMaxLevel(), 0);
  std::vector<HeroRef> heroes;
  for (const int32_t level : {1, 3, 10, 5, 7}) heroes.push_back(game.AddHero(game.squire, level));
  game.Apply(HeroFormationSet({heroes[0]->id}));
  EXPECT_THAT(game.heroes.GetMainHeroes(), ElementsAre(heroes[0], heroes[2], heroes[3], heroes[4]));

  HeroGame beginner;
  beginner.AddHero(beginner.squire);
  EXPECT_TRUE(beginner.heroes.GetMainHeroes().empty());
}

TEST(Roster, IdleBattlesShowOneAfterTheOther) {
  HeroGame game;
  EXPECT_THROW(game.heroes.GetNextHeroForIdleBattle(), std::logic_error);
  game.AddHero(game.squire);
  game.AddHero(game.witch);
  const HeroRef last = game.AddHero(game.dragon);
  const auto next = [&] { return game.heroes.GetNextHeroForIdleBattle().heroId; };
  EXPECT_EQ(next(), "witch");
  EXPECT_EQ(next(), "dragon");
  game.Apply(HeroDismissTransaction{{last->id}, {}});
  EXPECT_EQ(next(), "squire");
  EXPECT_EQ(next(), "witch");
}

TEST(Roster, CollectionGrowsOnce) {
  HeroGame game;
  game.AddHero(game.squire);
  game.AddHero(game.witch);
  game.AddHero(game.squire);
  game.heroes.UpdateHeroCollection();
  EXPECT_THAT(game.Live().inventory.heroes.heroCollection, ElementsAre("squire", "witch"));
  const uint64_t before = game.db.LatestLiveTransaction();
  game.heroes.UpdateHeroCollection();
  EXPECT_EQ(game.db.LatestLiveTransaction(), before);
}

TEST(CompareIds, SignsDigitsLetters) {
  for (const auto& [a, b] : std::vector<std::pair<const char*, const char*>>{
           {"a_1", "a1"}, {"a1", "aa"}, {"a", "a_"}, {"a", "B"}, {"ab", "Ab"}, {"Ab", "ac"}}) {
    EXPECT_TRUE(CompareIds(a, b) < 0) << a << " before " << b;
    EXPECT_TRUE(CompareIds(b, a) > 0) << a << " before " << b;
  }
}

// ---- levels

TEST(Leveling, CostsXpAndValorForMilestones) {
  HeroGame game;
  const HeroRef hero = game.AddHero(game.squire);
  EXPECT_FALSE(UpgradeHero(game.heroes, *hero));
  game.SetCurrency(InventoryCurrencyType::XP, 50);
  ASSERT_TRUE(UpgradeHero(game.heroes, *hero));
  EXPECT_EQ(hero->level, 2);
  EXPECT_EQ(game.Currency(InventoryCurrencyType::XP), 30);
  EXPECT_FALSE(CanUpgradeHero(game.heroes, *hero));  // the third level is a milestone
  game.SetCurrency(InventoryCurrencyType::Valor, 5);
  ASSERT_TRUE(UpgradeHero(game.heroes, *hero));
  EXPECT_EQ(game.Currency(InventoryCurrencyType::XP), 0);
  EXPECT_EQ(game.Currency(InventoryCurrencyType::Valor), 0);
  EXPECT_EQ(game.management.GetAccumulatedXpCost(3), 50);
  EXPECT_EQ(game.management.GetAccumulatedValorCost(10), 10);
  EXPECT_EQ(game.management.GetAccumulatedValorCost(1), 0);
}

TEST(Leveling, TheHighestLevelIsCountedAtOnce) {
  HeroGame game;
  game.management.heroUpgradeXpCostFn = {.type = BalancingBaseFnType::Expo, .baseValue = 20, .growth = 1.12};
  EXPECT_GT(game.management.GetAccumulatedXpCost(INT32_MAX), 1e300);
  EXPECT_EQ(game.management.GetAccumulatedValorCost(INT32_MAX), 10);
}

TEST(Leveling, RefusalsPayNothing) {
  HeroGame game;
  const HeroRef atLimit = game.AddHero(game.squire, 20);
  const HeroRef hero = game.AddHero(game.squire);
  game.SetCurrency(InventoryCurrencyType::XP, 1000);
  EXPECT_FALSE(UpgradeHero(game.heroes, *atLimit));
  EXPECT_FALSE(UpgradeHero(game.heroes, HeroData("offered", "squire", 1, Rarity::Common)));
  game.BreakDisk();
  EXPECT_FALSE(UpgradeHero(game.heroes, *hero));
  EXPECT_EQ(hero->level, 1);
  EXPECT_EQ(game.Currency(InventoryCurrencyType::XP), 1000);
}

// ---- dismissal

TEST(Dismissal, PaysOnce) {
  HeroGame game;
  game.management.heroDismissConfig.xpAndValorCompensationMultiplier = 0.5f;
  const HeroList selected = {game.AddHero(game.squire, 3), game.AddHero(game.drummer)};
  EXPECT_FALSE(AnyHeroRemains(game.heroes, selected));
  game.SetCurrency(InventoryCurrencyType::XP, 1);
  ASSERT_TRUE(DismissHeroes(game.heroes, selected));
  EXPECT_EQ(game.Item(InventoryItemType::HeroDust), 14);
  EXPECT_EQ(game.Currency(InventoryCurrencyType::XP), 1 + 25);
  EXPECT_EQ(game.Currency(InventoryCurrencyType::Valor), 2.5);
  EXPECT_TRUE(game.Live().inventory.heroes.heroes.empty());

  DismissHeroes(game.heroes, selected);
  EXPECT_EQ(game.Item(InventoryItemType::HeroDust), 14);
}

TEST(Dismissal, OfThoseWhomThePlayerWouldMissIsNotSuggested) {
  HeroGame game;
  const HeroRef trained = game.AddHero(game.squire, 3), fused = game.AddHero(game.squire, 1, Rarity::CommonPlus);
  const HeroRef fighter = game.AddHero(game.squire), idle = game.AddHero(game.squire);
  ASSERT_TRUE(game.db.ApplyTransaction(HeroFormationSet({"", fighter->id})));
  EXPECT_THAT(SuggestHeroesToDismiss(game.heroes), testing::ElementsAre(idle, trained));
  for (const HeroRef& dear : {trained, fused, fighter}) EXPECT_TRUE(IsDear(game.heroes, *dear));
  EXPECT_FALSE(IsDear(game.heroes, *idle));
}

TEST(Dismissal, OnlyCommonHeroes) {
  HeroGame game;
  const HeroList selected = {game.AddHero(game.squire), game.AddHero(game.squire, 9, Rarity::CommonPlus)};
  EXPECT_TRUE(GetRewardForDismiss(game.heroes, selected).itemRewards.empty());
  EXPECT_FALSE(DismissHeroes(game.heroes, selected));
  EXPECT_EQ(game.Live().inventory.heroes.heroes.size(), 2u);
}

}  // namespace morvane::rules
