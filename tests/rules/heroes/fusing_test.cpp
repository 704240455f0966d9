#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "hero_game.h"
#include "rules/heroes/fusing/hero_fusing_maker.h"

namespace morvane::rules {

using testing::ElementsAre;
using enum FusingRequirement::ConstrainType;

struct FusingTest : testing::Test {
  HeroGame game;
  HeroFusingMaker maker{game.heroes};
  void SetRecipe(Rarity rarity, std::vector<FusingRequirement> requirements) {
    game.management.heroFusingConfig.fuseRecipes.push_back({rarity, std::move(requirements)});
  }
};

TEST_F(FusingTest, Requirements) {
  const HeroData target("1", "squire", 1, Rarity::Rare);
  struct Case {
    FusingRequirement requirement;
    const char* heroId;
    Rarity rarity;
    bool fits;
  };
  for (const Case& c : {Case{{Any, Rarity::Common}, "witch", Rarity::Rare, true},
                        Case{{Any, Rarity::Common}, "squire", Rarity::RarePlus, false},
                        Case{{Any, Rarity::Rare}, "squire", Rarity::CommonPlus, false},
                        Case{{SameHero, Rarity::Common}, "drummer", Rarity::Common, false},
                        Case{{SameHero, Rarity::Common}, "squire", Rarity::Common, true},
                        Case{{SameClass, Rarity::Common}, "drummer", Rarity::Common, true},
                        Case{{SameClass, Rarity::Common}, "witch", Rarity::Common, false}}) {
    const HeroData candidate("2", c.heroId, 1, c.rarity);
    EXPECT_EQ(c.requirement.CheckRequirement(target, candidate, game.characters), c.fits) << c.heroId;
  }
}

TEST_F(FusingTest, GivesBackWhatItShows) {
  SetRecipe(Rarity::Common, {{SameHero, Rarity::Common}});
  game.management.heroFusingConfig.xpAndValorCompensationMultiplier = 0.5;
  const HeroRef target = game.AddHero(game.squire, 5);
  const HeroRef other = game.AddHero(game.squire, 3);
  game.SetCurrency(InventoryCurrencyType::XP, 100);

  maker.SelectHeroToUpgrade(target);
  EXPECT_FALSE(maker.ApplyFuse());
  maker.SelectHeroToSacrifice(other);
  EXPECT_EQ(maker.GetCompensation().xp, 25);
  ASSERT_TRUE(maker.ApplyFuse());
  EXPECT_EQ(target->rarity, Rarity::CommonPlus);
  EXPECT_EQ(game.Currency(InventoryCurrencyType::XP), 125);
  EXPECT_EQ(game.Currency(InventoryCurrencyType::Valor), 2.5);

  EXPECT_FALSE(maker.ApplyFuse());  // the button was still there
  EXPECT_EQ(target->rarity, Rarity::CommonPlus);
  EXPECT_EQ(game.Currency(InventoryCurrencyType::XP), 125);
}

TEST_F(FusingTest, NobodyIsLostByAMistake) {
  SetRecipe(Rarity::Common, {{SameHero, Rarity::Common}, {SameHero, Rarity::Common}});
  const HeroRef target = game.AddHero(game.squire);
  const HeroRef other = game.AddHero(game.squire);
  for (const HeroRef& second : {target, other}) {
    maker.SelectHeroToUpgrade(target);
    maker.SelectHeroToSacrifice(other);
    maker.SelectHeroToSacrifice(second);
    ASSERT_TRUE(maker.IsReadyToFuse());
    EXPECT_FALSE(maker.ApplyFuse());
  }
  EXPECT_EQ(game.Live().inventory.heroes.heroes.size(), 2u);
}

TEST_F(FusingTest, RefusedWhenItCannotBeStored) {
  SetRecipe(Rarity::Common, {{Any, Rarity::Common}});
  const HeroRef target = game.AddHero(game.squire);
  maker.SelectHeroToUpgrade(target);
  maker.SelectHeroToSacrifice(game.AddHero(game.squire));
  game.BreakDisk();
  EXPECT_FALSE(maker.ApplyFuse());
  EXPECT_EQ(target->rarity, Rarity::Common);
}

TEST_F(FusingTest, TellsWhatWasChosen) {
  SetRecipe(Rarity::Common, {{SameHero, Rarity::Common}, {Any, Rarity::Common}});
  std::vector<std::string> events;
  const Connection connections[] = {
      maker.Error.Connect([&](auto) { events.push_back("error"); }),
      maker.RequirementChanged.Connect([&](auto&, auto& list) { events.push_back(std::to_string(list.size())); }),
      maker.DeselectedHeroToUpgrade.Connect([&] { events.push_back("cleared"); }),
      maker.AddedHeroToSacrifice.Connect([&](size_t i, auto&) { events.push_back("+" + std::to_string(i)); }),
      maker.DeselectedHeroToSacrifice.Connect(
          [&](size_t i, auto&, auto&) { events.push_back("-" + std::to_string(i)); }),
  };
  const HeroRef witch = game.AddHero(game.drummer);
  const HeroRef second = game.AddHero(game.drummer);
  maker.SelectHeroToUpgrade(game.AddHero(game.squire));
  maker.SelectHeroToSacrifice(witch);
  maker.SelectHeroToSacrifice(second);
  maker.DeselectHeroToSacrifice(*witch);
  EXPECT_FALSE(maker.IsHeroToSacrifice(*witch));
  maker.SelectHeroToUpgrade(game.AddHero(game.dragon));  // no recipe
  EXPECT_FALSE(maker.IsHeroToUpgradeSelected());
  EXPECT_THAT(events, ElementsAre("cleared", "2", "+1", "error", "-1", "cleared"));
}

TEST_F(FusingTest, OrderOfTheList) {
  SetRecipe(Rarity::Common, {{SameHero, Rarity::Common}});
  SetRecipe(Rarity::RarePlus, {});
  const HeroRef drummer = game.AddHero(game.drummer, 1);
  const HeroRef low = game.AddHero(game.squire, 7);
  const HeroRef high = game.AddHero(game.squire, 9);
  const HeroRef drummer2 = game.AddHero(game.drummer, 2);
  const HeroRef alone = game.AddHero(game.witch);
  const HeroRef atLimit = game.AddHero(game.squire, 1, Rarity::RarePlus);
  const HeroRef free = game.AddHero(game.witch, 1, Rarity::RarePlus);
  const auto [fusible, others] = game.heroes.GetFusingOrderHeroList();
  EXPECT_THAT(fusible, ElementsAre(free, drummer2, drummer, high, low));
  EXPECT_THAT(others, ElementsAre(atLimit, alone));

  game.heroes.CheckAndAddToFusibleHighlight(*alone);
  EXPECT_FALSE(game.heroes.HasFusingHighlight());
  game.heroes.CheckAndAddToFusibleHighlight(*low);
  EXPECT_TRUE(game.heroes.HasFusingHighlight());
}

// Recipes lead up to where his kind ends, or break off before.
TEST_F(FusingTest, TellsTheHighestRarity) {
  EXPECT_EQ(HighestRarity(game.heroes, game.squire), Rarity::Common);
  SetRecipe(Rarity::Common, {});
  SetRecipe(Rarity::CommonPlus, {});
  EXPECT_EQ(HighestRarity(game.heroes, game.squire), Rarity::Rare);
  SetRecipe(Rarity::Rare, {});
  SetRecipe(Rarity::RarePlus, {});
  EXPECT_EQ(HighestRarity(game.heroes, game.squire), Rarity::RarePlus);
}

// A candidate takes the first slot that it fits, whoever comes after it.
TEST_F(FusingTest, SlotsAreFilledInOrder) {
  SetRecipe(Rarity::Common, {{Any, Rarity::Common}, {SameHero, Rarity::Common}});
  const HeroRef target = game.AddHero(game.squire);
  const HeroRef same = game.AddHero(game.squire);
  const HeroRef other = game.AddHero(game.drummer);
  EXPECT_FALSE(FuseRequirementsAreMet(game.heroes, *target, {target, same, other}));
  EXPECT_TRUE(FuseRequirementsAreMet(game.heroes, *target, {target, other, same}));
}

}  // namespace morvane::rules
