#pragma once
// The standard attack: near or far, one target or many, with what may come along (a stun, status effects, lifesteal).
#include <optional>
#include <string>
#include <vector>

#include "rules/battle/actions/action.h"
#include "rules/battle/effects/status_effect.h"

namespace morvane::rules {

// Something that happens by chance, in a fixed or random amount.
struct EffectType {
  enum class AmountType : int32_t { Constant, RandomBetween };
  AmountType type = AmountType::Constant;
  float chance = 0;
  double amountMinOrFixed = 0;
  double amountMax = 0;

  // The amount, if it happens. Whether it does is not drawn when it is certain or impossible.
  std::optional<double> Roll(IRandomManager& random) const;
  void Serialize(Archive& ar);
};
EnumNames NamesOf(EffectType::AmountType);

struct AttackAction final : AbstractAction {
  std::string customHitFxKey;
  DamageType damageType = DamageType::Unknown;
  StatusEffectList statusEffects;
  TargetType targetType = TargetType::Default;
  int32_t targetAmount = 1;
  bool ignoreDodge = false;
  bool disableCritHits = false;
  float flatCritHitChanceBonus = 0;
  EffectType debuffEffect;  // how much of the target's defence does not count
  EffectType damageMultiplierEffect;
  EffectType lifestealEffect;
  EffectType stunEffect;  // seconds
  float range = 0;
  bool isProjectile = false;
  float projectileSpeed = 25;
  bool hasFixedFlightDuration = false;
  float fixedFlightDuration = 1;
  bool isAreaOfEffect = false;
  float areaOfEffectRange = 0;
  int32_t actionPointGain = 0;
  int32_t actionPointCost = 0;    // of a special attack
  float attackPoint = 0.25f;      // seconds up to the hit
  float attackBackSwing = 0.25f;  // and from there until the attacker is free

  bool IsRanged() const { return range > 3.5f || isProjectile; }
  float TotalAttackSpeed(const AttributeManager& attributes) const;  // seconds for one attack
  float ModifierCriticalHit(const AttributeManager& attributes) const;
  float GetFlightDuration(float distance) const;
  bool IsSpecial() const { return actionPointCost > 0; }

  bool CanAct(const BattleSimulation& battle, const BattleEntity& entity) const override;
  void Act(BattleSimulation& battle, BattleEntity& attacker) const override;
  int32_t SpecialActionPointCost() const override { return actionPointCost; }
  float Reach() const override { return range; }
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

  // Hits these now, or shoots at them.
  void TriggerAttack(BattleSimulation& battle, BattleEntity& attacker, const EntityList& targets) const;
  ProjectileMessage ShotAt(const BattleEntity& attacker, const BattleEntity& target) const;
  // The hit arrives: at the target, or at all enemies around it.
  void Hit(BattleSimulation& battle, BattleEntity& attacker, BattleEntity& target) const;
  // Deals one victim's damage, and all that comes along with it, whatever the damage did.
  void HitOne(BattleSimulation& battle, BattleEntity& attacker, BattleEntity& victim, bool isMainTarget) const;

 private:
  Process Cast(BattleSimulation& battle, BattleEntity& attacker, EntityList targets, float point, float swing) const;
  DamageMessage Roll(BattleSimulation& battle, const BattleEntity& attacker, const BattleEntity& victim) const;
};

}  // namespace morvane::rules
