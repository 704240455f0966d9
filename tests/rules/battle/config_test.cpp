// Hero types, encounters and filters.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "arena.h"
#include "rules/battle/config/encounter.h"
#include "rules/battle/config/hero_filter.h"

namespace morvane::rules {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(HeroStat, GrowsByRarityAndLevel) {
  FnMultiplierListAsset doubled;
  doubled.multiplierFn.entries = {{10, 2}};
  const HeroStat stat{.overrides = {{5, 50}}, .baseValue = 100, .growthPercent = 1550};
  const HeroStat steep{.baseValue = 100, .multiplier = &doubled};
  EXPECT_EQ(stat.GetValue(Rarity::Rare, 11), 306);
  EXPECT_EQ(stat.GetValue(Rarity::Rare, 5), 60);
  EXPECT_EQ(steep.GetValue(Rarity::Common, 9), 100);
  EXPECT_EQ(steep.GetValue(Rarity::Common, 10), 200);
  // The factors are single precision: 1.3 is a little less than that.
  EXPECT_EQ(stat.GetValue(Rarity::RarePlus, 1), 129);
  EXPECT_EQ(stat.GetValue(Rarity::LegendaryPlus, 1), 179);
}

TEST(HeroConfig, DescribesItsSpecial) {
  Arena arena;
  AttributeModifierConfig weaker;
  DealStunModifier dizzy;
  dizzy.stunDuration = 1.5f;
  TimedStatusFx effect;
  effect.duration = 2.5;
  effect.modifierList = {&weaker, &dizzy};
  AttackAction special;
  special.actionPointCost = 5;
  special.debuffEffect = {EffectType::AmountType::RandomBetween, 1, 0.1, 0.25};
  special.statusEffects = {&effect};
  HeroConfig& type = arena.With(special);
  type.displayName = LocalizableTextProperty("Thief");
  type.balancing.criticalChance = 0.29;
  const char* text =
      "##HeroName## ignores ##DebuffEffect## % for ##0_StatusEffectDuration## s, stuns ##0_1_StunDuration## s, "
      "##CriticalHitChance## %";
  EXPECT_EQ(type.FillDescriptionPlaceholder(text, HeroData("", "", 1, Rarity::Common), arena.tables),
            "Thief ignores 10-25 % for 2.5 s, stuns 1.5 s, 29 %");
}

TEST(AttributeManager, AddsWhatIsWorn) {
  GearItemConfig sword;
  sword.id = "sword";
  sword.balancing = {{HeroAttributeType::Strength, {.baseValue = 10, .growth = 1}}};
  GearMainConfig gear;
  gear.gearItemConfig = {&sword};
  gear.gearEnchantmentConfig = {{HeroAttributeType::Dodge, 0, 0.5, 10}};
  InventoryGear inventory;
  inventory.AddGear({"a", "sword", 5, false, {{HeroAttributeType::Dodge, 0, 4}}});
  HeroData hero("", "", 1, Rarity::Common);
  hero.SetGear(GearSlotType::Weapon, "a");

  const HeroTables heroTables;
  const BattleTables tables(heroTables, &gear, &inventory);
  const AttributeManager attributes(HeroConfig(), hero, tables);
  EXPECT_EQ(attributes.GetAttribute(HeroAttributeType::Strength), 15);
  EXPECT_EQ(attributes.GetAttribute(HeroAttributeType::Dodge), 0.2);
  EXPECT_TRUE(attributes.IsModifiedByGear(HeroAttributeType::Dodge));
  EXPECT_FALSE(attributes.IsModifiedByGear(HeroAttributeType::MaxHealth));
}

static EncounterFormation Wave(std::initializer_list<int32_t> levels) {
  EncounterFormation wave;
  for (const int32_t level : levels) wave.push_back({.level = level});
  return wave;
}

TEST(Waves, AverageLevel) {
  EXPECT_EQ(AverageLevel({Wave({10, 11}), Wave({12})}), 11);
  EXPECT_EQ(AverageLevel({Wave({10, 11})}), 10) << "halves go to the even number";
  EXPECT_EQ(AverageLevel({Wave({11, 12})}), 12);
  EXPECT_EQ(AverageLevel({Wave({10, 12}), Wave({})}), 11);
  EXPECT_EQ(AverageLevel({}), 0);
}

TEST(Waves, ClearedOnesAreRemoved) {
  Waves waves = {{{.id = "a"}, {.id = "b"}}, {{.id = "c"}}, {{.id = "d"}}};
  RemoveClearedWaves(waves, {{"a", 0, 0}, {"c", 0, 0}, {"d", 0.5f, 0}});
  EXPECT_EQ(waves.size(), 2);
}

struct Enemies : testing::Test {
  HeroConfig forest, beach, boss;
  std::vector<AssetRef<HeroConfig>> all = {&forest, &beach, &boss};
  void SetUp() override {
    forest.classType = boss.classType = HeroClassType::Warrior;
    beach.classType = HeroClassType::Mage;
    forest.filterOptions = {{FilterOptionTag::Forest}, {{Rarity::Common, 1, 10}, {Rarity::Rare, 5, 20}}};
    beach.filterOptions = {{FilterOptionTag::Beach}, {{Rarity::Common, 1, 100}}};
    boss.filterOptions = {{FilterOptionTag::Forest, FilterOptionTag::LabyrinthBoss}, {}};
  }
};

TEST_F(Enemies, AppearByTagAndLevel) {
  const auto raritiesAt = [&](int32_t level) {
    std::vector<Rarity> rarities;
    const FilterOptionTag tags[] = {FilterOptionTag::Forest, FilterOptionTag::DarkForest};
    for (const HeroConfigAndDb& enemy : FilterByTagAndLevel(all, tags, level)) rarities.push_back(enemy.rarity);
    return rarities;
  };
  EXPECT_THAT(raritiesAt(5), ElementsAre(Rarity::Common, Rarity::Rare));
  EXPECT_THAT(raritiesAt(10), ElementsAre(Rarity::Rare));
  EXPECT_THAT(raritiesAt(20), IsEmpty());
}

TEST_F(Enemies, AreFiltered) {
  const FilterOptionTag forests[] = {FilterOptionTag::Forest};
  const FilterOptionTag bosses[] = {FilterOptionTag::LabyrinthBoss};
  EXPECT_THAT(HeroFilter(all).WithAnyTag(forests).WithoutTag(bosses).Get(), ElementsAre(AssetRef<HeroConfig>(&forest)));
  EXPECT_THAT(HeroFilter(all).WithAnyTag({}).Get(), IsEmpty());
}

TEST_F(Enemies, FillMilestonesThatNobodyWrote) {
  EncounterFormationConfigV2 setup;
  setup.formationList = {{{HeroClassType::Warrior, 3}}, {{HeroClassType::Archer, 5}, {HeroClassType::Mage, 1}}};
  SequentialEncounterConfig encounter;
  encounter.name = "shore_battles";
  encounter.encounterTags = {FilterOptionTag::Forest, FilterOptionTag::Beach};
  encounter.formationSetup = &setup;
  encounter.levelCurve = {.baseValue = 4, .growth = 1};
  encounter.milestoneList = {{},
                             {.waves = 1, .hasBossWave = true, .bossFormation = {{.config = &boss, .isBoss = true}}}};

  const Waves waves = encounter.GetWaves(1, all);
  ASSERT_EQ(waves.size(), 2);
  EXPECT_EQ(waves[0][0].config.Get(), &forest);
  EXPECT_EQ(waves[0][1].config.Get(), &beach) << "there are no archers";
  EXPECT_EQ(waves[0][0].level, 5);
  EXPECT_TRUE(waves[1][0].isBoss);
  EXPECT_EQ(encounter.GetWaves(1, all)[0][0].rarity, waves[0][0].rarity) << "always the same";
  EXPECT_EQ(encounter.GetWaves(0, all).size(), 3);
  EXPECT_THROW(encounter.GetWaves(2, all), std::out_of_range);
}

}  // namespace morvane::rules
