// Battles between fighters that nobody would write, but could: whatever passes the content check must be playable.
#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>

#include "arena.h"
#include "foundation/base/random.h"
#include "foundation/content/problems.h"
#include "rules/battle/actions/movement.h"
#include "rules/battle/actions/strikes.h"
#include "rules/battle/actions/support.h"
#include "rules/battle/config/hero_config.h"

namespace morvane::rules {

class RandomBattle {
 public:
  explicit RandomBattle(uint32_t seed) : random_(seed), battle_(tables_, static_cast<int32_t>(seed)) {
    battle_.isAutoBattle = true;
    helper_ = &MakeType(false);
    for (int i = Pick(0, 3); i > 0; --i) battle_.AddModifier(*MakeModifier());
    for (int i = Pick(2, 10); i > 0; --i) Add(MakeType(true), i % 2);
  }

  // In one line: when it ended, who was left, what was told.
  std::string Golden() {
    battle_.OnPlay();
    battle_.Notify(BattleStartedMessage{});
    const auto report = battle_.Simulate(60, 20'000);
    uint32_t digest = 2166136261;
    for (const std::string& line : Lines({report.messages.begin(), report.messages.end()}, battle_.State())) {
      for (const char c : line) digest = (digest ^ static_cast<uint8_t>(c)) * 16777619;
    }
    char text[100];
    std::snprintf(text, sizeof text, "%.6f s, team %d, %zu messages, %08x", battle_.State().Time(),
                  report.remainingTeam.value_or(-2), report.messages.size(), digest);
    return text;
  }

  void Fight() {
    battle_.OnPlay();
    battle_.Notify(BattleStartedMessage{});
    for (double clock = 0; clock < 40; clock += 0.1) {
      if (clock > 20 && clock < 20.05) Add(MakeType(true), 1);
      const double before = battle_.State().Time();
      const size_t messages = battle_.Simulate(clock, 20'000).messages.size();
      ASSERT_FALSE(messages > 10'000 && battle_.State().Time() == before) << "time stands still at " << before;
      if (random_.Unit() < 0.05f) {
        battle_.OnPause();
        battle_.OnPlay();
      }
    }
    for (const BattleEntity& entity : battle_.State().Entities()) {
      ASSERT_TRUE(std::isfinite(entity.position.x) && std::isfinite(entity.position.y));
      ASSERT_TRUE(std::isfinite(entity.health) && entity.health >= 0);
      ASSERT_TRUE(std::isfinite(entity.shield) && entity.shield >= 0);
      ASSERT_TRUE(entity.HealthFraction() >= 0 && entity.HealthFraction() <= 1);
      ASSERT_LE(entity.ActionPoints(), entity.RequiredActionPoints());
    }
  }

 private:
  int Pick(int low, int high) { return random_.Between(low, high + 1); }
  float Some(float high) { return random_.Unit() < 0.2f ? 0 : random_.Between(high / 20, high); }
  bool Maybe() { return random_.Unit() < 0.5f; }
  template <class T>
  T One(std::initializer_list<T> of) {
    return *(of.begin() + random_.Below(static_cast<int32_t>(of.size())));
  }

  // Makes another until the content check has nothing against it.
  template <class T, class Fill>
  const T* Legal(Fill fill) {
    for (;;) {
      auto made = std::make_shared<T>();
      fill(*made);
      Problems problems;
      made->Check(problems);
      if (!problems.Empty()) continue;
      assets_.push_back(made);
      return made.get();
    }
  }

  void Add(const HeroConfig& type, int32_t team) {
    const HeroData hero{{}, {}, Pick(1, 50), Rarity(Pick(1, 12))};
    const auto fighter = std::make_shared<BattleEntity>(type, hero, tables_);
    fighter->teamId = team;
    fighter->formationIdx = Pick(0, 4);
    fighter->position = {random_.Between(-8.0f, 8.0f), random_.Between(-4.0f, 4.0f)};
    battle_.IsRunning() ? battle_.BringIn(fighter) : battle_.AddEntity(fighter);
  }

  const HeroConfig& MakeType(bool hasSpecial) {
    HeroConfig& type = *std::const_pointer_cast<HeroConfig>(
        std::static_pointer_cast<const HeroConfig>(assets_.emplace_back(std::make_shared<HeroConfig>())));
    type.faction = Faction(Pick(0, 6));
    type.defaultAttack = MakeAttack(1);
    if (hasSpecial) type.specialAttack = MakeSpecial();
    type.moveAction = Legal<MoveAction>([&](MoveAction& move) { move.movementSpeed = Some(2); });
    type.balancing.dodgePercentage = Some(1.2f);
    type.balancing.criticalChance = Some(1.2f);
    for (HeroStat* stat : {&type.balancing.maxHp, &type.balancing.strength, &type.balancing.defense}) {
      stat->baseValue = Pick(0, 100);
      stat->growthPercent = Pick(0, 2000);
    }
    return type;
  }

  EffectType MakeEffect(float high) { return {EffectType::AmountType(Pick(0, 1)), Some(1.5f), Some(high), Some(high)}; }
  const AttackAction* MakeAttack(int depth) {
    return Legal<AttackAction>([&](AttackAction& attack) {
      attack.damageType = DamageType(Pick(1, 2));
      attack.targetType = TargetType(Pick(0, 1));
      attack.targetAmount = Pick(1, 4);
      attack.ignoreDodge = Maybe();
      attack.debuffEffect = MakeEffect(1);
      attack.damageMultiplierEffect = MakeEffect(4);
      attack.lifestealEffect = MakeEffect(1);
      attack.stunEffect = MakeEffect(2);
      attack.range = Some(12);
      attack.isProjectile = Maybe();
      attack.hasFixedFlightDuration = Maybe();
      attack.isAreaOfEffect = Maybe();
      attack.areaOfEffectRange = Some(5);
      attack.actionPointGain = Pick(0, 3);
      attack.attackPoint = Some(1);
      attack.attackBackSwing = Some(1);
      if (depth > 0) attack.statusEffects = MakeEffects(depth - 1);
    });
  }
  StatusEffectList MakeEffects(int depth) {
    StatusEffectList effects;
    for (int i = Pick(-2, 2); i > 0; --i) effects.push_back(MakeStatusEffect(depth));
    return effects;
  }
  const AbstractStatusEffectConfig* MakeStatusEffect(int depth) {
    const auto fill = [&](AbstractStatusEffectConfig& effect) {
      for (int i = Pick(0, 2); i > 0; --i) effect.modifierList.push_back(MakeModifier());
    };
    if (Maybe()) {
      return Legal<TimedStatusFx>([&](TimedStatusFx& effect) {
        fill(effect);
        effect.duration = Some(5);
        effect.fxId = effect.fxContext = "some";
      });
    }
    return Legal<BleedingStatusEffectConfig>([&](BleedingStatusEffectConfig& effect) {
      fill(effect);
      effect.bleedDuration = Some(5);
      effect.bleedDamageCount = Pick(0, 4);
      effect.bleedDamageAction = MakeAttack(depth);
    });
  }

  const AbstractTrigger* MakeTrigger() {
    switch (Pick(0, 6)) {
      case 0: return Legal<BattleStartedTrigger>([](auto&) {});
      case 1: return Legal<BattleFinishedTrigger>([](auto&) {});
      case 2:
        return Legal<HeroDiedTrigger>([&](HeroDiedTrigger& trigger) {
          trigger.conditionType = HeroDiedTrigger::ConditionType(Pick(0, 1));
          trigger.numberOfHeroes = Pick(0, 3);
        });
      case 3: return Legal<MaxCountTrigger>([&](MaxCountTrigger& trigger) { trigger.maxCount = Pick(0, 3); });
      case 4: return Legal<RepeatTrigger>([&](RepeatTrigger& trigger) { trigger.everyXSeconds = 0.5f + Some(3); });
      case 5: return Legal<TimedAfterSecondsTrigger>([&](auto& trigger) { trigger.afterSeconds = Some(5); });
      default: return Legal<TimedFirstSecondsTrigger>([&](auto& trigger) { trigger.firstSeconds = Some(5); });
    }
  }
  const AbstractTargetingCondition* MakeCondition() {
    switch (Pick(0, 5)) {
      case 0: return Legal<FormationTargetingCondition>([](auto&) {});
      case 1: return Legal<OwnerTargetingCondition>([](auto&) {});
      case 2: return Legal<LowestHealthCondition>([&](auto& condition) { condition.count = Pick(0, 3); });
      case 3: return Legal<SelectRandomCondition>([&](auto& condition) { condition.count = Pick(0, 3); });
      case 4:
        return Legal<HealthCondition>([&](HealthCondition& condition) {
          condition.percentage = Some(1);
          condition.comparator = NumericComparator(Pick(0, 4));
        });
      default:
        return Legal<TeamTargetingCondition>(
            [&](auto& condition) { condition.conditionType = TeamTargetingCondition::ConditionType(Pick(0, 1)); });
    }
  }
  template <class T, class Fill>
  const T* Modifier(Fill fill) {
    return Legal<T>([&](T& modifier) {
      for (int i = Pick(0, 2); i > 0; --i) modifier.triggers.push_back(MakeTrigger());
      for (int i = Pick(0, 2); i > 0; --i) modifier.targetingCondition.push_back(MakeCondition());
      fill(modifier);
    });
  }
  const AbstractBattleModifierConfig* MakeModifier() {
    switch (Pick(0, 7)) {
      case 0: return Modifier<AdShieldModifierConfig>([&](auto& modifier) { modifier.shieldPercentage = Some(2); });
      case 1:
        return Modifier<AttributeModifierConfig>([&](AttributeModifierConfig& modifier) {
          // Attack speed has a lower limit in the authored tables, which these battles do not have.
          do modifier.attributeType = HeroAttributeType(One({Pick(1, 13), Pick(100, 102), 200}));
          while (modifier.attributeType == HeroAttributeType::AttackSpeedDivisor);
          modifier.attributeModifier = Some(3);
        });
      case 2:
        return Modifier<DealDamageModifier>([&](DealDamageModifier& modifier) {
          modifier.lightningConfig = helper_ ? helper_ : &MakeType(false);
          modifier.damageType = DamageType(Pick(1, 2));
          modifier.rarity = Rarity::Common;
          modifier.strength.baseValue = Pick(0, 100);
        });
      case 3: return Modifier<DealStunModifier>([&](auto& modifier) { modifier.stunDuration = Some(2); });
      case 4: return Modifier<LifestealModifier>([&](auto& modifier) { modifier.lifestealPercentage = Some(1); });
      case 5:
        return Modifier<RegenerateActionPointsModifier>([&](auto& modifier) { modifier.actionPoints = Pick(-5, 5); });
      case 6: return Modifier<RegenerateHealthModifier>([&](auto& modifier) { modifier.healPercentage = Some(1); });
      default: return Modifier<SurvivalModifier>([&](auto& modifier) { modifier.healPercentage = Some(1); });
    }
  }

  template <class T, class Fill>
  const T* Special(Fill fill) {
    return Legal<T>([&](T& special) {
      special.actionPointCost = Pick(0, 8);
      if constexpr (std::is_base_of_v<SpecialCast, T>) {
        special.castPoint = Some(1);
        special.castBackSwing = Some(1);
      }
      fill(special);
    });
  }
  const AbstractAction* MakeSpecial() {
    switch (Pick(0, 11)) {
      case 0:
        return Special<ChargeAction>([&](ChargeAction& charge) {
          charge.attackAction = MakeAttack(1);
          charge.range = Some(10);
          charge.moveDistance = Some(4);
          charge.moveTime = Some(1);
        });
      case 1:
        return Special<WhirlWindAction>([&](WhirlWindAction& whirl) {
          for (int i = Pick(0, 4); i > 0; --i) whirl.attackActions.push_back(MakeAttack(1));
          whirl.range = Some(5);
          whirl.whirlTime = Some(2);
          whirl.backSwing = Some(1);
        });
      case 2:
        return Special<HealAction>([&](HealAction& heal) {
          heal.healPercentage = Some(1);
          heal.targetAmount = Pick(0, 5);
          heal.isProjectile = Maybe();
        });
      case 3:
        return Special<HealTotemAction>([&](HealTotemAction& totem) {
          totem.totemConfig = helper_;
          totem.duration = Some(4);
          for (int i = Pick(0, 4); i > 0; --i) totem.healAmount.push_back(Some(0.5f));
          totem.statusEffects = MakeEffects(1);
        });
      case 4:
      case 5:
        return Special<ShieldAction>([&](ShieldAction& shield) {
          shield.shieldPercentage = Some(1);
          shield.targetType = ShieldAction::TargetType(Pick(0, 1));
          shield.targetAmount = Pick(0, 5);
          shield.isProjectile = Maybe();
          shield.spFactorOnAttack = Some(2);
        });
      case 6: return Special<WaterShieldAction>([&](auto& shield) { shield.statusEffects = MakeEffects(1); });
      case 7:
        return Special<TauntAndShieldAction>([&](TauntAndShieldAction& taunt) {
          taunt.range = Some(8);
          taunt.duration = Some(4);
          taunt.statusEffects = MakeEffects(1);
        });
      case 8:
        return Special<SpawnAction>([&](SpawnAction& spawn) {
          spawn.spawnConfig = helper_;
          spawn.spawnFormation = SpawnAction::SpawnFormation::DualSpawnRightLeft;
          spawn.duration = Some(4);
          spawn.invulnerable = Maybe();
          spawn.actionPointCost += 4;
        });
      case 9:
        return Special<FlurryAction>([&](FlurryAction& flurry) {
          flurry.attackAction = MakeAttack(1);
          flurry.targetCount = Pick(0, 5);
          flurry.attackCycleDuration = Some(0.5f);
        });
      case 10: return Special<AmberAction>([&](AmberAction& hawk) { hawk.attackAction = MakeAttack(1); });
      default: {
        const AttackAction* attack = MakeAttack(2);
        const_cast<AttackAction*>(attack)->actionPointCost = Pick(0, 8);
        return attack;
      }
    }
  }

  Random random_;
  BattleTables tables_;
  std::vector<std::shared_ptr<const Asset>> assets_;
  const HeroConfig* helper_ = nullptr;
  BattleSimulation battle_;
};

// For a long search: RANDOM_BATTLES=10000 build/test/rules_battle_tests --gtest_filter=RandomBattles*
TEST(RandomBattles, ArePlayable) {
  const char* wanted = std::getenv("RANDOM_BATTLES");
  const uint32_t count = wanted ? static_cast<uint32_t>(std::atoi(wanted)) : 300;
  for (uint32_t seed = 0; seed < count; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    RandomBattle(seed).Fight();
    if (HasFatalFailure()) return;
  }
}

// A seed must always lead to the same battle. Only when a rule was changed on purpose, write the new results here.
TEST(RandomBattles, AreTheSameOnEveryMachine) {
  const std::pair<uint32_t, const char*> golden[] = {
      {1, "4.393668 s, team 0, 379 messages, 75f973ec"},     {2, "59.985920 s, team -2, 3011 messages, 5c1a3706"},
      {3, "2.557908 s, team 1, 142 messages, fef470bd"},     {4, "59.990569 s, team -2, 1773 messages, 86bb345c"},
      {5, "2.072599 s, team 1, 180 messages, 596dbc9a"},     {6, "59.913520 s, team -2, 3045 messages, 92294b3c"},
      {7, "59.995031 s, team -2, 10569 messages, 3590517a"}, {8, "2.187427 s, team 0, 104 messages, 37575c48"},
  };
  for (const auto& [seed, expected] : golden) EXPECT_EQ(RandomBattle(seed).Golden(), expected) << "seed " << seed;
}

}  // namespace morvane::rules
