#include "rules/battle/actions/attack_action.h"

#include <algorithm>
#include <cmath>

#include "foundation/content/problems.h"
#include "rules/battle/actions/projectile.h"
#include "rules/battle/config/description.h"
#include "rules/battle/config/hero_config.h"
#include "rules/battle/effects/status_effect.h"

namespace morvane::rules {

using enum HeroAttributeType;

EnumNames NamesOf(EffectType::AmountType) {
  static constexpr const char* kNames[] = {"Constant", "RandomBetween"};
  return MakeNames(kNames);
}

static bool Happens(IRandomManager& random, float chance) {
  return chance > 0 && (chance >= 1 || random.RandBool(static_cast<double>(chance)));
}
std::optional<double> EffectType::Roll(IRandomManager& random) const {
  if (!Happens(random, chance)) return {};
  if (type == AmountType::Constant) return amountMinOrFixed;
  return amountMinOrFixed + random.RandDouble() * (amountMax - amountMinOrFixed);
}
void EffectType::Serialize(Archive& ar) {
  ar("type", type);
  ar("chance", chance);
  ar("amountMinOrFixed", amountMinOrFixed);
  ar("amountMax", amountMax);
}

void AttackAction::Serialize(Archive& ar) {
  AbstractAction::Serialize(ar);
  ar("customHitFxKey", customHitFxKey);
  ar("damageType", damageType);
  ar("statusEffects", statusEffects);
  ar("targetType", targetType);
  ar("targetAmount", targetAmount);
  ar("ignoreDodge", ignoreDodge);
  ar("disableCritHits", disableCritHits);
  ar("flatCritHitChanceBonus", flatCritHitChanceBonus);
  ar("debuffEffect", debuffEffect);
  ar("damageMultiplierEffect", damageMultiplierEffect);
  ar("lifestealEffect", lifestealEffect);
  ar("stunEffect", stunEffect);
  ar("range", range);
  ar("isProjectile", isProjectile);
  ar("projectileSpeed", projectileSpeed);
  ar("hasFixedFlightDuration", hasFixedFlightDuration);
  ar("fixedFlightDuration", fixedFlightDuration);
  ar("isAreaOfEffect", isAreaOfEffect);
  ar("areaOfEffectRange", areaOfEffectRange);
  ar("actionPointGain", actionPointGain);
  ar("actionPointCost", actionPointCost);
  ar("attackPoint", attackPoint);
  ar("attackBackSwing", attackBackSwing);
}

void AttackAction::Check(Problems& problems) const {
  if (damageType == DamageType::Unknown) problems.Add("damageType", "an attack needs a damage type");
  if (targetAmount < 1) problems.Add("targetAmount", "must be 1 or more");
  if (!(attackPoint >= 0 && attackBackSwing >= 0 && attackPoint + attackBackSwing > 0))
    problems.Add("attackPoint", "an attack must take time");
  if (!hasFixedFlightDuration && !(projectileSpeed > 0)) problems.Add("projectileSpeed", "must be above 0");
  if (debuffEffect.amountMinOrFixed > 1 || debuffEffect.amountMax > 1)
    problems.Add("debuffEffect", "no more than the whole defence, which is 1, can be ignored");
}

float AttackAction::TotalAttackSpeed(const AttributeManager& attributes) const {
  const double divisor = attributes.GetAttribute(AttackSpeedDivisor);
  return static_cast<float>(attackPoint / divisor + attackBackSwing / divisor);
}
float AttackAction::ModifierCriticalHit(const AttributeManager& attributes) const {
  if (disableCritHits) return 0;
  return std::clamp(flatCritHitChanceBonus + static_cast<float>(attributes.GetAttribute(CriticalChance)), 0.0f, 1.0f);
}
float AttackAction::GetFlightDuration(float distance) const {
  return hasFixedFlightDuration ? fixedFlightDuration : distance / projectileSpeed;
}

void AttackAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  const auto amountOf = [](const EffectType& effect, double factor) {
    const std::string amount = Decimal(effect.amountMinOrFixed * factor);
    return effect.type == EffectType::AmountType::Constant ? amount : amount + "-" + Decimal(effect.amountMax * factor);
  };
  if (isAreaOfEffect) Fill(text, "EffectRadius", Decimal(areaOfEffectRange));
  Fill(text, "CriticalHitChance", ToFormattedString(ModifierCriticalHit(attributes) * 100));
  Fill(text, "TargetAmount", std::to_string(targetAmount));
  Fill(text, "Range", ToFormattedString(range));
  if (debuffEffect.chance > 0) Fill(text, "DebuffEffect", amountOf(debuffEffect, 100));
  if (damageMultiplierEffect.chance > 0) Fill(text, "DamageMultiplier", amountOf(damageMultiplierEffect, 1));
  if (stunEffect.chance > 0) Fill(text, "StunDuration", Decimal(stunEffect.amountMinOrFixed));
  rules::FillPlaceholders(text, statusEffects, attributes.Tables());
}

bool AttackAction::CanAct(const BattleSimulation& battle, const BattleEntity& entity) const {
  if (IsSpecial() && entity.ActionPoints() < actionPointCost) return false;
  return HasTarget(battle.State(), entity, range);
}

void AttackAction::Act(BattleSimulation& battle, BattleEntity& attacker) const {
  EntityList targets = GetTargets(battle, attacker, targetType, targetAmount, range);
  if (!targets.empty()) {
    glm::vec2 sum{0};
    for (const EntityRef& target : targets) sum += target->position;
    battle.Notify(LookAtMessage{attacker.id, sum / static_cast<float>(targets.size())});
  }
  const double divisor = attacker.GetAttributeValue(AttackSpeedDivisor);
  attacker.Begin(battle, Cast(battle, attacker, std::move(targets), static_cast<float>(attackPoint / divisor),
                              static_cast<float>(attackBackSwing / divisor)));
}

Process AttackAction::Cast(BattleSimulation& battle, BattleEntity& attacker, EntityList targets, float point,
                           float swing) const {
  using CastType = CastAnimationMessage::CastType;
  const auto castType = IsSpecial() ? CastType::Special : CastType::Attack;
  battle.Notify(CastAnimationMessage{attacker.id, point, swing, castType});
  co_await Wait(point);
  if (IsSpecial()) attacker.SetActionPoints(attacker.ActionPoints() - actionPointCost);
  battle.Send(attacker,
              RegenerateActionPointsMessage{.points = actionPointGain,
                                            .regenType = RegenerateActionPointsMessage::RegenType::AttackingGain});
  TriggerAttack(battle, attacker, targets);
  co_await Wait(swing);
}

ProjectileMessage AttackAction::ShotAt(const BattleEntity& attacker, const BattleEntity& target) const {
  const float seconds = GetFlightDuration(Distance(attacker.position, target.position));
  return {attacker.id, target.id, seconds, GetAttackType()};
}

void AttackAction::TriggerAttack(BattleSimulation& battle, BattleEntity& attacker, const EntityList& targets) const {
  for (const EntityRef& target : targets) {
    if (isProjectile) {
      battle.Run(
          Fly(battle, ShotAt(attacker, *target),
              [this, &battle, attacker = attacker.shared_from_this(), target] { Hit(battle, *attacker, *target); }));
    } else {
      Hit(battle, attacker, *target);
    }
  }
}

void AttackAction::Hit(BattleSimulation& battle, BattleEntity& attacker, BattleEntity& target) const {
  if (!isAreaOfEffect) return HitOne(battle, attacker, target, true);
  const glm::vec2 center = target.position;
  for (BattleEntity& victim : battle.State().Entities()) {
    if (IsTargetOf(attacker, victim) && Distance(center, victim.position) <= areaOfEffectRange)
      HitOne(battle, attacker, victim, &victim == &target);
  }
}

// Everything is rolled before anybody reacts.
void AttackAction::HitOne(BattleSimulation& battle, BattleEntity& attacker, BattleEntity& victim,
                          bool isMainTarget) const {
  DamageMessage damage = Roll(battle, attacker, victim);
  damage.isMainTarget = isMainTarget;
  const auto stun = static_cast<float>(stunEffect.Roll(battle.Random()).value_or(0));

  battle.Send(victim, damage);
  if (stun > 0) battle.Send(victim, StunMessage{.entityId = attacker.id, .stunTime = stun});
  for (const auto& effect : statusEffects) victim.Apply(battle, *effect, attacker);
}

DamageMessage AttackAction::Roll(BattleSimulation& battle, const BattleEntity& attacker,
                                 const BattleEntity& victim) const {
  IRandomManager& random = battle.Random();
  double multiplier = attacker.GetAttributeValue(AttackDamageMultiplier);
  if (const auto amount = damageMultiplierEffect.Roll(random)) multiplier = multiplier + *amount - 1;
  const bool isCritical = Happens(random, ModifierCriticalHit(attacker.Attributes()));
  multiplier *= isCritical ? attacker.GetAttributeValue(CriticalDamageMultiplier) : 1;
  multiplier *= battle.Tables().GetDamageBonus(attacker.config.faction, victim.config.faction);
  const double defenseIgnore = debuffEffect.Roll(random).value_or(0);
  const double lifesteal = lifestealEffect.Roll(random).value_or(0) + attacker.GetAttributeValue(LifeSteal);
  return {.entityId = attacker.id,
          .baseDamage = std::trunc(attacker.GetAttributeValue(Strength)),
          .damageMultiplier = multiplier,
          .attackType = GetAttackType(),
          .damageType = damageType,
          .defenseIgnore = static_cast<float>(defenseIgnore),
          .lifesteal = static_cast<float>(lifesteal),
          .isCritical = isCritical,
          .ignoreDodge = ignoreDodge,
          .customHitFxKey = customHitFxKey};
}

}  // namespace morvane::rules
