#include <gtest/gtest.h>

#include "arena.h"
#include "rules/battle/simulation/damage.h"

namespace morvane::rules {

using enum HeroAttributeType;

static std::unique_ptr<NotRandomManager> Fixed(double doubleValue) {
  auto random = std::make_unique<NotRandomManager>();
  random->doubleValue = doubleValue;
  return random;
}

TEST(Damage, Formula) {
  struct Case {
    double base, defense, ignored, random, expected;
  };
  for (const Case& c : {Case{100, 50, 0, 0, 42}, Case{100, 50, 0.5, 0, 56}, Case{100, 0, 0, 1, 100},
                        Case{1, 0, 0, 1, 1},  // what idle battles live on
                        Case{0, 0, 0, 1, 0}, Case{5e9, 0, 0, 0, 4.25e9}}) {
    Arena arena;
    const BattleEntity target(arena.Dummy(), 100, c.defense, 0, 0, arena.tables);
    const DamageMessage message{
        .baseDamage = c.base, .damageType = DamageType::Physical, .defenseIgnore = static_cast<float>(c.ignored)};
    EXPECT_EQ(CalcDamage(target, message, *Fixed(c.random)), c.expected) << c.base << " against " << c.defense;
  }
}

struct Hit : testing::Test {
  Arena arena{Fixed(1)};
  BattleEntity& attacker = arena.Add(arena.Dummy(), 1);
  BattleEntity& target = arena.Add(arena.Dummy(), 0);
  void Strike(double damage, DamageType type = DamageType::Physical, float lifesteal = 0) {
    arena.RunTo(0);
    arena.log.clear();
    arena.battle.Send(
        target,
        DamageMessage{.entityId = attacker.id, .baseDamage = damage, .damageType = type, .lifesteal = lifesteal});
    arena.RunTo(0);
  }
};

TEST_F(Hit, ShieldFirstThenResistance) {
  attacker.health = 50;
  target.shield = 50;
  target.AddPercentageBonus(ResMagicDmgMultiplier, 0.5f);
  Strike(80, DamageType::Magical, 0.2f);
  EXPECT_EQ(target.health, 85);
  EXPECT_EQ(arena.Told<ShieldPopMessage>().size(), 1);
  EXPECT_NEAR(attacker.health, 53, 1e-5);

  target.shield = 50;
  Strike(50);
  EXPECT_EQ(target.shield, 0);
  EXPECT_TRUE(arena.Told<ShieldPopMessage>().empty()) << "a shield that is just used up does not break";
  EXPECT_EQ(target.health, 85);
}

TEST_F(Hit, DeathTellsInOrder) {
  Strike(100);
  EXPECT_FALSE(target.IsAlive());
  std::vector<size_t> kinds;
  for (const BattleMessage& message : arena.log) kinds.push_back(message.index());
  const auto indexOf = [](BattleMessage message) { return message.index(); };
  EXPECT_EQ(kinds, (std::vector{indexOf(DamageMessage()), indexOf(ShouldBlockFatalWoundMessage()),
                                indexOf(TauntRemoveMessage()), indexOf(DeathMessage()),
                                indexOf(RegenerateActionPointsMessage()), indexOf(DamageMessage::Result()),
                                indexOf(RegenerateActionPointsMessage())}));
  arena.log.clear();
  Strike(100);
  EXPECT_EQ(arena.Told<DamageMessage::Result>().at(0).actualDamage, 0) << "nobody dies twice";
  EXPECT_TRUE(arena.Told<DeathMessage>().empty());
}

TEST_F(Hit, NobodyDiesInATutorial) {
  arena.battle.isTutorialBattle = true;
  Strike(1000);
  EXPECT_EQ(target.health, 5);
}

TEST_F(Hit, MaximumHealthKeepsTheFraction) {
  target.health = 50;
  target.AddPercentageBonus(MaxHealth, 2);
  EXPECT_EQ(target.health, 100);
  target.RemovePercentageBonus(MaxHealth, 2);
  target.RemovePercentageBonus(MaxHealth, 2);
  EXPECT_EQ(target.health, 50);
}

}  // namespace morvane::rules
