// Every special at work: who is met, and when.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "arena.h"
#include "rules/battle/actions/strikes.h"
#include "rules/battle/actions/support.h"

namespace morvane::rules {

using enum HeroAttributeType;
using testing::ElementsAre;
using testing::IsEmpty;

// A hero at the origin, with the points for its special, and enemies that only stand there.
struct Special : testing::Test {
  Arena arena;
  AttackAction strike;
  HeroConfig& enemy = arena.Dummy(1000);
  void SetUp() override {
    strike.damageType = DamageType::Physical;
    strike.range = 5;
  }
  BattleEntity& Hero(const AbstractAction& special) { return arena.Add(arena.With(special), 0); }
};

TEST_F(Special, WhirlwindHitsAllAroundAgainAndAgain) {
  WhirlWindAction whirl;
  whirl.actionPointCost = 5;
  whirl.attackActions = {&strike, &strike, &strike};
  whirl.range = 2;
  whirl.whirlTime = 1.5f;
  whirl.backSwing = 0.5f;
  const BattleEntity& hero = Hero(whirl);
  for (const float x : {1.0f, 2.0f, 2.1f}) arena.Add(enemy, 1, {x, 0});
  EXPECT_THAT(arena.Times<DamageMessage>(5), ElementsAre(0, 0, 0.5, 0.5, 1, 1));
  EXPECT_EQ(hero.ActionPoints(), 0);
  EXPECT_EQ(hero.NextStep(5), kNever);
}

TEST_F(Special, ChargeLeapsPastAndPushes) {
  ChargeAction charge;
  charge.attackAction = &strike;
  charge.actionPointCost = 5;
  charge.range = 5;
  charge.moveDistance = 3;
  charge.moveTime = 0.5f;
  const BattleEntity& hero = Hero(charge);
  const BattleEntity& target = arena.Add(enemy, 1, {2, 0});
  arena.RunTo(1);
  EXPECT_NEAR(hero.position.x, 3, 0.41);
  EXPECT_NEAR(target.position.x, 5, 0.41);
}

// Its special would find nobody, and the clock would stand still.
TEST_F(Special, WhoIsTauntedFromAfarWalks) {
  ChargeAction charge;
  charge.range = 3;
  charge.moveTime = 0.5f;
  FlurryAction flurry;
  AmberAction hawk;
  MoveAction walk;
  charge.attackAction = flurry.attackAction = hawk.attackAction = &strike;
  for (const SpecialAction* special : {static_cast<SpecialAction*>(&charge), static_cast<SpecialAction*>(&flurry),
                                       static_cast<SpecialAction*>(&hawk)}) {
    Arena there;
    HeroConfig& type = there.With(*special);
    type.moveAction = &walk;
    BattleEntity& hero = there.Add(type, 0);
    there.Add(enemy, 1, {1, 0});
    hero.tauntedBy = there.Add(enemy, 1, {0, 9}).id;
    there.RunTo(0.35);
    EXPECT_GT(hero.position.y, 2);
  }
}

TEST_F(Special, FlurryStrikesOneAfterTheOther) {
  FlurryAction flurry;
  flurry.attackAction = &strike;
  flurry.actionPointCost = 5;
  const BattleEntity& hero = Hero(flurry);
  for (const float x : {3.0f, 1.0f, 2.0f, 4.0f}) arena.Add(enemy, 1, {x, 0});
  EXPECT_THAT(arena.Times<DamageMessage>(1.4), ElementsAre(0.25, 0.55, 0.85));
  EXPECT_NEAR(hero.NextStep(0), 1.45, 1e-6);
  EXPECT_EQ(hero.position, glm::vec2(0));
}

TEST_F(Special, StunnedFlurryComesBackAndStrikesNoMore) {
  FlurryAction flurry;
  flurry.attackAction = &strike;
  flurry.actionPointCost = 5;
  BattleEntity& hero = Hero(flurry);
  arena.Add(enemy, 1, {1, 0});
  arena.Add(enemy, 1, {2, 0});
  arena.RunTo(0.3);
  arena.log.clear();
  arena.battle.Send(hero, StunMessage{.stunTime = 1});
  EXPECT_TRUE(hero.IsStunned());
  arena.RunTo(3);
  EXPECT_EQ(arena.Told<MoveMessage>().at(0).position, glm::vec2(0));
  EXPECT_THAT(arena.Told<DamageMessage>(), IsEmpty());
  EXPECT_FALSE(hero.IsStunned());
}

TEST_F(Special, HawkFliesAndReturns) {
  AmberAction hawk;
  hawk.attackAction = &strike;
  hawk.actionPointCost = 5;
  Hero(hawk);
  arena.Add(enemy, 1, {5, 0});
  EXPECT_THAT(arena.Times<DamageMessage>(3), ElementsAre(0.45));
  arena.log.clear();
}

TEST_F(Special, HealReachesFriendsByProjectile) {
  HealAction heal;
  heal.healPercentage = 0.5;
  heal.targetAmount = 3;
  heal.isProjectile = true;
  heal.actionPointCost = 5;
  BattleEntity& healer = Hero(heal);
  BattleEntity& friendly = arena.Add(enemy, 0, {5, 0});
  healer.health = friendly.health = 10;
  EXPECT_THAT(arena.Times<HealMessage::Result>(3), ElementsAre(0.25, 0.45));
  EXPECT_EQ(friendly.health, 510);
}

TEST_F(Special, TotemHealsInPulsesAndFalls) {
  HealTotemAction totem;
  totem.totemConfig = &enemy;
  totem.healAmount = {0.1f, 0.1f, 0.2f};
  totem.actionPointCost = 5;
  BattleEntity& caster = Hero(totem);
  caster.health = 1;
  arena.RunTo(0.4);  // thrown and landed
  const std::vector<double> pulses = arena.Times<HealMessage::Result>(4);
  ASSERT_EQ(pulses.size(), 3);
  EXPECT_NEAR(pulses[1] - pulses[0], 1, 0.002);
  EXPECT_NEAR(pulses[2] - pulses[0], 2, 0.002);
  EXPECT_NEAR(caster.health, 41, 1e-4);
  EXPECT_EQ(arena.battle.State().HeroStates().size(), 1) << "a helper is forgotten with its battle";
}

TEST_F(Special, ShieldsChangeTheGainsUntilTheOwnOneBreaks) {
  ShieldAction shield;
  shield.shieldPercentage = 0.5;
  shield.targetType = ShieldAction::TargetType::Team;
  shield.targetAmount = 2;
  shield.spFactorOnAttack = 0.5;
  shield.actionPointCost = 5;
  BattleEntity& caster = Hero(shield);
  const BattleEntity& friendly = arena.Add(enemy, 0);
  const BattleEntity& attacker = arena.Add(enemy, 1);
  arena.RunTo(1);
  EXPECT_EQ(caster.shield, 50);
  EXPECT_EQ(friendly.shield, 500);
  EXPECT_EQ(caster.GetAttributeValue(SP_Factor_OnAttack), 0.25);
  arena.battle.Send(caster,
                    DamageMessage{.entityId = attacker.id, .baseDamage = 80, .damageType = DamageType::Physical});
  arena.RunTo(2);
  EXPECT_EQ(caster.GetAttributeValue(SP_Factor_OnAttack), 1);
}

struct Taunt : Special {
  TauntAndShieldAction taunt;
  TimedStatusFx protection;
  void SetUp() override {
    Special::SetUp();
    taunt.range = 3;
    taunt.actionPointCost = 5;
    taunt.statusEffects = {&protection};
    protection.duration = 10;
    protection.fxContext = protection.fxId = "shield";
  }
};

TEST_F(Taunt, LastsAsLongAsItsProtection) {
  const BattleEntity& hero = Hero(taunt);
  const BattleEntity& near = arena.Add(enemy, 1, {1, 0});
  const BattleEntity& far = arena.Add(enemy, 1, {4, 0});
  arena.RunTo(2.9);
  EXPECT_EQ(near.tauntedBy, hero.id);
  EXPECT_EQ(far.tauntedBy, EntityId::None);
  EXPECT_THAT(arena.Told<StatusEffectRemovedMessage>(), IsEmpty());
  arena.RunTo(3.1);
  EXPECT_EQ(near.tauntedBy, EntityId::None);
  EXPECT_EQ(arena.Told<StatusEffectRemovedMessage>().size(), 1);
  EXPECT_NEAR(hero.NextStep(0), 3.25, 1e-6);
}

TEST_F(Taunt, EndsOnceWhenTheTaunterIsStunned) {
  BattleEntity& hero = Hero(taunt);
  const BattleEntity& near = arena.Add(enemy, 1, {1, 0});
  arena.RunTo(1);
  arena.battle.Send(hero, StunMessage{.stunTime = 1});
  EXPECT_EQ(near.tauntedBy, EntityId::None);
  arena.RunTo(20);
  const auto effects = arena.Told<CustomStatusFxMessage>();
  ASSERT_EQ(effects.size(), 2);
  EXPECT_FALSE(effects[1].show);
  EXPECT_EQ(arena.Told<StatusEffectRemovedMessage>().size(), 1);
}

TEST_F(Taunt, TheLaterOneHolds) {
  Hero(taunt);
  arena.Add(arena.Type(), 0);  // moves the time on
  const BattleEntity& near = arena.Add(enemy, 1, {1, 0});
  arena.RunTo(1);
  const BattleEntity& second = Hero(taunt);
  arena.RunTo(3.5);
  EXPECT_EQ(near.tauntedBy, second.id);
}

TEST_F(Special, NobodySpawnsWithoutAFormation) {
  SpawnAction spawn;
  spawn.spawnConfig = &enemy;
  spawn.actionPointCost = 5;
  Hero(spawn);
  arena.Add(enemy, 1, {0, 5});
  arena.RunTo(1);
  EXPECT_EQ(arena.Told<NewEntityMessage>().size(), 0);
}

TEST_F(Special, SpawnsStandAtBothSidesAndDieOnce) {
  SpawnAction spawn;
  spawn.spawnConfig = &enemy;
  spawn.spawnFormation = SpawnAction::SpawnFormation::DualSpawnRightLeft;
  spawn.actionPointCost = 5;
  Hero(spawn);
  arena.Add(enemy, 1, {0, 5});
  arena.RunTo(1);
  const auto spawned = arena.Told<NewEntityMessage>();
  ASSERT_EQ(spawned.size(), 2);
  BattleEntity& right = *arena.battle.State().GetEntity(spawned[0].entityId);
  EXPECT_EQ(right.position, glm::vec2(1, 0));
  EXPECT_EQ(arena.battle.State().GetEntity(spawned[1].entityId)->position, glm::vec2(-1, 0));
  right.Die(arena.battle);
  arena.RunTo(5);
  EXPECT_EQ(arena.Told<DeathMessage>().size(), 2);
}

}  // namespace morvane::rules
