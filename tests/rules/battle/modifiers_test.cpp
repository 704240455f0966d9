// Modifiers, status effects and their triggers.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "arena.h"
#include "rules/battle/actions/projectile.h"
#include "rules/battle/effects/status_effect.h"

namespace morvane::rules {

using enum HeroAttributeType;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

struct Modifiers : testing::Test {
  Arena arena;
  TeamTargetingCondition allies;
  TeamTargetingCondition enemies;
  HealthCondition living;
  OwnerTargetingCondition owner;
  BattleEntity& hero = arena.Add(arena.Dummy(), 0);
  BattleEntity& enemy = arena.Add(arena.Dummy(), 1);
  DealDamageModifier lightning;
  void SetUp() override {
    enemies.conditionType = TeamTargetingCondition::ConditionType::EnemyHeroes;
    living.comparator = NumericComparator::greater;
    lightning.lightningConfig = &arena.Dummy();
    lightning.damageType = DamageType::Magical;
    lightning.rarity = Rarity::Common;
    lightning.strength.baseValue = 10;
    lightning.targetingCondition = {&enemies, &living};
  }
};

TEST_F(Modifiers, LightningStrikesThroughPauses) {
  RepeatTrigger every3;
  every3.everyXSeconds = 3;
  MaxCountTrigger threeTimes;
  threeTimes.maxCount = 3;
  lightning.triggers = {&every3, &threeTimes};
  arena.battle.AddModifier(lightning);
  for (const double pause : {1, 4}) {
    arena.RunTo(pause);
    arena.battle.OnPause();
    arena.battle.OnPlay();
  }
  EXPECT_EQ(arena.Told<NewEntityMessage>().size(), 1) << "one thundercloud";
  EXPECT_EQ(arena.Told<DamageMessage>().size(), 1);
  EXPECT_THAT(arena.Times<DamageMessage>(20), ElementsAre(6, 9));
  for (const HeroStateData& state : arena.battle.State().HeroStates()) EXPECT_TRUE(state.hp >= 0 && state.hp <= 1);
}

TEST_F(Modifiers, DeathsAreCountedWithoutTheThundercloud) {
  HeroDiedTrigger twoDead;
  twoDead.conditionType = HeroDiedTrigger::ConditionType::EnemyHero;
  twoDead.numberOfHeroes = 2;
  DealStunModifier stun;
  stun.stunDuration = 1;
  stun.triggers = {&twoDead};
  stun.targetingCondition = {&allies};
  arena.battle.AddModifier(lightning);
  arena.battle.AddModifier(stun);
  BattleEntity& second = arena.Add(arena.Dummy(), 1);
  arena.Add(arena.Dummy(), 1);
  arena.RunTo(1);
  enemy.Die(arena.battle);
  EXPECT_FALSE(hero.IsStunned());
  const BattleEntity& totem = BringHelper(arena.battle, hero, arena.Dummy(), {}, true);
  second.Die(arena.battle);
  EXPECT_TRUE(hero.IsStunned());
  EXPECT_FALSE(totem.IsStunned()) << "it would never fall";
}

TEST_F(Modifiers, BonusOfTheFirstSecondsAlsoForNewcomers) {
  BattleStartedTrigger started;
  TimedFirstSecondsTrigger first10;
  first10.firstSeconds = 10;
  AttributeModifierConfig bonus;
  bonus.attributeType = Strength;
  bonus.attributeModifier = 2;
  bonus.triggers = {&started, &first10};
  bonus.targetingCondition = {&allies};
  arena.battle.AddModifier(bonus);
  arena.RunTo(5);
  const BattleEntity& newcomer = arena.Add(arena.Dummy(), 0);
  EXPECT_EQ(hero.GetAttributeValue(Strength), 20);
  EXPECT_EQ(newcomer.GetAttributeValue(Strength), 20);
  EXPECT_EQ(enemy.GetAttributeValue(Strength), 10);
  arena.RunTo(11);
  EXPECT_EQ(hero.GetAttributeValue(Strength), 10);
  EXPECT_EQ(newcomer.GetAttributeValue(Strength), 10);
}

TEST_F(Modifiers, SurvivesOnceAndFeedsNobody) {
  MaxCountTrigger once;
  once.maxCount = 1;
  SurvivalModifier survival;
  survival.healPercentage = 0.5f;
  survival.triggers = {&once};
  survival.targetingCondition = {&allies};
  arena.battle.AddModifier(survival);
  arena.RunTo(0);
  hero.health = 0.4;
  enemy.health = 50;
  const DamageMessage blow{
      .entityId = enemy.id, .baseDamage = 1000, .damageType = DamageType::Physical, .lifesteal = 0.5};
  arena.battle.Send(hero, blow);
  EXPECT_EQ(hero.health, 51);
  EXPECT_EQ(enemy.health, 50);
  arena.battle.Send(hero, blow);
  EXPECT_FALSE(hero.IsAlive());
}

// An offshoot wilts by itself, and must not take the one life that a hero may need.
TEST_F(Modifiers, AHelperIsNoHero) {
  HeroDiedTrigger oneDead;
  oneDead.numberOfHeroes = 1;
  AttributeModifierConfig rage;
  rage.attributeType = Strength;
  rage.attributeModifier = 2;
  rage.triggers = {&oneDead};
  SurvivalModifier survival;
  arena.battle.AddModifier(rage);
  arena.battle.AddModifier(survival);
  arena.RunTo(0);
  BattleEntity& helper = BringHelper(arena.battle, hero, arena.Dummy(), {}, false);
  arena.battle.Send(helper, DamageMessage{.baseDamage = 1000, .damageType = DamageType::Physical});
  EXPECT_FALSE(helper.IsAlive());
  EXPECT_EQ(hero.GetAttributeValue(Strength), 10);
}

TEST_F(Modifiers, GiftsComeOnce) {
  TimedAfterSecondsTrigger after1, after2;
  after1.afterSeconds = 1;
  after2.afterSeconds = 2;
  RegenerateHealthModifier heal;
  heal.healPercentage = 0.1f;
  heal.targetingCondition = {&allies};
  heal.triggers = {&after1};
  LifestealModifier lifesteal;
  lifesteal.lifestealPercentage = 0.5f;
  lifesteal.targetingCondition = {&allies};
  lifesteal.triggers = {&after2};
  arena.battle.AddModifier(heal);
  arena.battle.AddModifier(lifesteal);
  hero.health = 10;
  const DamageMessage blow{
      .entityId = hero.id, .baseDamage = 20, .damageType = DamageType::Physical, .ignoreDodge = true};
  arena.RunTo(1.5);
  EXPECT_NEAR(hero.health, 20, 1e-5);
  arena.battle.Send(enemy, blow);
  EXPECT_NEAR(hero.health, 20, 1e-5);
  arena.RunTo(3);
  arena.battle.Send(enemy, blow);
  EXPECT_GT(hero.health, 28);
}

TEST_F(Modifiers, ShieldAtTheStart) {
  AdShieldModifierConfig shield;
  shield.shieldPercentage = 0.5f;
  arena.battle.AddModifier(shield);
  arena.RunTo(0);
  EXPECT_EQ(hero.shield, 50);
  EXPECT_EQ(enemy.shield, 0);
}

// ---- status effects

TEST_F(Modifiers, EndWithTheirStatusEffect) {
  RepeatTrigger repeat;
  repeat.everyXSeconds = 1.5f;
  DealStunModifier stun;
  stun.stunDuration = 0.1f;
  stun.triggers = {&repeat};
  stun.targetingCondition = {&owner};
  TimedStatusFx dizzy;
  dizzy.duration = 2;
  dizzy.modifierList = {&stun};
  arena.RunTo(0);
  enemy.Apply(arena.battle, dizzy, hero);
  EXPECT_THAT(arena.Times<StunMessage>(10), ElementsAre(1.5));
}

TEST_F(Modifiers, EffectsBesideEachOther) {
  TimedAfterSecondsTrigger atOnce;
  AttributeModifierConfig weaker;
  weaker.attributeType = Strength;
  weaker.attributeModifier = 0.5;
  weaker.triggers = {&atOnce};
  weaker.targetingCondition = {&owner};
  TimedStatusFx tired;
  tired.duration = 2;
  tired.modifierList = {&weaker};
  arena.RunTo(0);
  enemy.Apply(arena.battle, tired, hero);
  arena.battle.Send(enemy, StunMessage{.stunTime = 1});
  arena.RunTo(1.1);
  enemy.Apply(arena.battle, tired, hero);
  arena.RunTo(1.2);
  EXPECT_EQ(enemy.GetAttributeValue(Strength), 2.5);
  arena.RunTo(2.5);
  EXPECT_EQ(enemy.GetAttributeValue(Strength), 5);
  arena.RunTo(4);
  EXPECT_EQ(enemy.GetAttributeValue(Strength), 10);
}

TEST_F(Modifiers, BleedsInEqualPartsAlsoAfterItsCasterDied) {
  BleedingStatusEffectConfig bleeding;
  bleeding.bleedDuration = 3;
  bleeding.bleedDamageCount = 3;
  bleeding.bleedDamageAction = &arena.attack;
  arena.Add(arena.Dummy(), 0);
  arena.RunTo(0);
  enemy.Apply(arena.battle, bleeding, hero);
  hero.Die(arena.battle);
  EXPECT_THAT(arena.Times<DamageMessage>(10), ElementsAre(1, 2, 3));
}

}  // namespace morvane::rules
