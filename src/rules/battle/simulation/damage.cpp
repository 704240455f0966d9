#include "rules/battle/simulation/damage.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace morvane::rules {

using enum HeroAttributeType;

HeroAttributeType GetDefenseAttributeType(DamageType type) {
  switch (type) {
    case DamageType::Physical: return DefensePhysical;
    case DamageType::Magical: return DefenseMagical;
    default: throw std::out_of_range("an attack needs a damage type");
  }
}

// The order of the product decides whether 0.999 becomes 0 or 1.
double CalcDamage(const BattleEntity& target, const DamageMessage& message, IRandomManager& random) {
  const double base = message.baseDamage;
  const double defense = target.GetAttributeValue(GetDefenseAttributeType(message.damageType));
  const double spread = 0.85 + 0.15 * random.RandDouble();
  if (base <= 0) return 0;
  const double pierced = base / (base + 2 * defense * (1.0 - message.defenseIgnore));
  return std::max(0.0, std::trunc(message.damageMultiplier * base * pierced * spread));
}

static double Resistance(const BattleEntity& target, DamageType type) {
  return target.GetAttributeValue(type == DamageType::Magical ? ResMagicDmgMultiplier : ResPhysDmgMultiplier);
}

// Takes from the shield what it can bear. Answers the rest.
static double HitShield(BattleSimulation& battle, BattleEntity& target, double damage, DamageMessage::Result& result) {
  if (target.shield > 0 && damage > target.shield) {
    result.actualShieldDamage = std::exchange(target.shield, 0);
    battle.Notify(ShieldPopMessage{target.id});
    return damage - result.actualShieldDamage;
  }
  if (target.shield <= 0) return damage;
  target.shield -= damage;
  result.actualShieldDamage = damage;
  return 0;
}

void TakeDamage(BattleSimulation& battle, BattleEntity& target, const DamageMessage& message) {
  if (target.isInvulnerable) return;
  if (!message.ignoreDodge && battle.Random().RandBool(target.GetAttributeValue(Dodge))) {
    battle.Notify(DamageMessage::Dodge{message});
    return;
  }
  DamageMessage::Result result{message};
  if (!target.IsAlive()) {
    battle.Notify(result);
    return;
  }

  double damage = CalcDamage(target, message, battle.Random());
  damage = HitShield(battle, target, damage, result) * Resistance(target, message.damageType);
  const double health = target.health;
  if (damage < health) {
    result.actualDamage = damage;
    target.health -= damage;
  } else if (battle.isTutorialBattle && target.teamId == kPlayerTeam) {
    target.health = 5;
    battle.Notify(result);
    return;
  } else {
    target.health = 1;
    if (battle.Notify(ShouldBlockFatalWoundMessage{target.id}).isBlocked) {
      damage = std::max(0.0, health - 1);
      result.actualDamage = damage;
    } else {
      result.actualDamage = health;
      target.Die(battle, message.entityId);
    }
  }
  battle.Notify(result);
  battle.Send(target, RegenerateActionPointsMessage{.points = 1,
                                                    .regenType = RegenerateActionPointsMessage::RegenType::DamageGain});
  if (message.lifesteal > 0) {
    const HealMessage heal{.entityId = target.id, .heal = damage * message.lifesteal, .lifesteal = true};
    battle.Send(message.entityId, heal);
  }
}

void BattleEntity::Die(BattleSimulation& battle, EntityId killer) {
  if (!IsAlive()) return;
  health = 0;
  RemoveTaunt(battle);
  Begin(battle, {});
  battle.Notify(DeathMessage{id});
  battle.Send(killer, RegenerateActionPointsMessage{.points = 2,
                                                    .regenType = RegenerateActionPointsMessage::RegenType::LastHit});
}

}  // namespace morvane::rules
