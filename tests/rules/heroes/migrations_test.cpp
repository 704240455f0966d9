#include "rules/heroes/migrations.h"

#include <gtest/gtest.h>

#include "hero_game.h"

namespace morvane::rules {

TEST(Migrations, ByInstallVersion) {
  struct Case {
    const char* installed;
    bool ofEnchantments;
    bool ofHeroes;
  };
  for (const Case& c : {Case{"0.16.9", true, true}, Case{"0.17", true, false}, Case{"0.28.0", true, false},
                        Case{"0.28.1", false, false}, Case{"dev", false, false}, Case{"", false, false}}) {
    GameDatabase db;
    db.statistics.meta.installVersion = c.installed;
    EXPECT_EQ(GearMigration_v0_29_0::ShouldMigrate(db), c.ofEnchantments) << c.installed;
    EXPECT_EQ(HeroMigration_v0_17_0::ShouldMigrate(db), c.ofHeroes) << c.installed;
  }
}

TEST(Migrations, HeroesAreAsRareAsTheirKind) {
  HeroGame game;
  const HeroRef below = game.AddHero(game.dragon, 1, Rarity::Rare);
  const HeroRef above = game.AddHero(game.witch, 1, Rarity::Epic);
  ASSERT_TRUE(HeroMigration_v0_17_0::DoMigration(game.db, game.characters));
  EXPECT_EQ(below->rarity, Rarity::Epic);
  EXPECT_EQ(above->rarity, Rarity::Epic);
  EXPECT_FALSE(HeroMigration_v0_17_0::ShouldMigrate(game.Live()));
}

TEST(Migrations, EffectsBecomeSteps) {
  struct Case {
    HeroAttributeType type;
    double effect;
    int32_t step;
  };
  HeroGame game;
  const GearItemConfig& sword = game.DefineGear("sword", GearSlotType::Weapon, GearRarity::Crude, 10);
  const Case cases[] = {{HeroAttributeType::Dodge, 0.0145, 4},
                        {HeroAttributeType::Dodge, 0.0155, 6},
                        {HeroAttributeType::Dodge, 0.0125, 3},
                        {HeroAttributeType::Dodge, 0.01, 0},
                        {HeroAttributeType::MaxHealth, 50, 0}};
  std::vector<GearRef> items;
  for (const Case& c : cases) {
    GearData item = sword.GenerateGearData(game.random);
    item.enchantments = {{c.type, c.effect, 99}};
    game.Give({.gearRewards = {item}});
    items.push_back(game.gearManager.Find(item.instanceId)->data);
  }
  ASSERT_TRUE(GearMigration_v0_29_0::DoMigration(game.db));
  for (size_t i = 0; i < items.size(); ++i) {
    EXPECT_EQ(items[i]->enchantments.at(0).step, cases[i].step) << cases[i].effect;
    EXPECT_EQ(items[i]->enchantments[0].effect, cases[i].effect);
  }
  EXPECT_TRUE(game.Live().statistics.tutorial.ContainsId("GearMigration_AttributeRework"));
}

}  // namespace morvane::rules
