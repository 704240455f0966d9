#include "rules/battle/actions/support.h"

#include <algorithm>
#include <glm/common.hpp>
#include <utility>

#include "foundation/content/problems.h"
#include "rules/battle/actions/projectile.h"
#include "rules/battle/config/description.h"
#include "rules/battle/config/hero_config.h"
#include "rules/battle/effects/status_effect.h"

namespace morvane::rules {

using enum HeroAttributeType;

static void ApplyAll(BattleSimulation& battle, const StatusEffectList& effects, BattleEntity& caster,
                     BattleEntity& target) {
  for (const auto& effect : effects) target.Apply(battle, *effect, caster);
}

// ---- heal

void HealAction::Serialize(Archive& ar) {
  SpecialCast::Serialize(ar);
  ar("healPercentage", healPercentage);
  ar("targetAmount", targetAmount);
  ar("isProjectile", isProjectile);
}

void HealAction::Act(BattleSimulation& battle, BattleEntity& healer) const {
  BeginCast(battle, healer, {GetRandomTeamTarget(battle, healer, targetAmount)});
}

void HealAction::OnCastPoint(BattleSimulation& battle, BattleEntity& healer, const Aim& aim) const {
  for (const EntityRef& target : aim.targets) {
    const HealMessage heal{.entityId = healer.id, .heal = target->GetAttributeValue(MaxHealth) * healPercentage};
    if (isProjectile) {
      battle.Run(Fly(battle, Gift(healer, *target), [&battle, target, heal] { battle.Send(*target, heal); }));
    } else {
      battle.Send(*target, heal);
    }
  }
}

void HealAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  Fill(text, "TargetAmount", std::to_string(targetAmount));
  Fill(text, "HealPercentage", ToFormattedString(healPercentage * 100));
}

// ---- healing totem

void HealTotemAction::Serialize(Archive& ar) {
  SpecialCast::Serialize(ar);
  ar("totemConfig", totemConfig);
  ar("duration", duration);
  ar("totemRadius", totemRadius);
  ar("healAmount", healAmount);
  ar("statusEffects", statusEffects);
}

// Amid the friends around the caster, give or take a step.
void HealTotemAction::Act(BattleSimulation& battle, BattleEntity& caster) const {
  glm::vec2 low(kMaxRange);
  glm::vec2 high(-kMaxRange);
  for (const BattleEntity& friendly : battle.State().Entities()) {
    if (!IsFriendOf(caster, friendly) || Distance(caster.position, friendly.position) > totemRadius * 2) continue;
    low = glm::min(low, friendly.position);
    high = glm::max(high, friendly.position);
  }
  if (low.x > high.x) low = high = caster.position;  // nobody, when the caster itself is invulnerable
  const glm::vec2 place = (low + high) * 0.5f + battle.Random().RandInsideUnitCircle();
  battle.Notify(LookAtMessage{caster.id, place});
  BeginCast(battle, caster, {{}, place});
}

void HealTotemAction::OnCastPoint(BattleSimulation& battle, BattleEntity& caster, const Aim& aim) const {
  const auto stand = [this, &battle, caster = caster.shared_from_this(), place = aim.place] {
    BattleEntity& totem = BringHelper(battle, *caster, *totemConfig, place, true);
    totem.Begin(battle, Stand(battle, totem));
  };
  battle.Run(Fly(battle, ThrownTo(caster, aim.place, GetAttackType()), stand));
}

Process HealTotemAction::Stand(BattleSimulation& battle, BattleEntity& totem) const {
  const auto forFriends = [&](auto help) {
    for (BattleEntity& friendly : battle.State().Entities()) {
      if (IsFriendOf(totem, friendly) && Distance(totem.position, friendly.position) <= totemRadius) help(friendly);
    }
  };
  for (const float share : healAmount) {
    const float pulse = duration / static_cast<float>(healAmount.size());
    battle.Notify(CastAnimationMessage{totem.id, pulse - 0.05f, 0.05f, CastAnimationMessage::CastType::Special});
    co_await Wait(pulse);
    forFriends([&](BattleEntity& friendly) {
      battle.Send(friendly, HealMessage{.entityId = totem.id, .heal = friendly.GetAttributeValue(MaxHealth) * share});
    });
  }
  forFriends([&](BattleEntity& friendly) { ApplyAll(battle, statusEffects, totem, friendly); });
  totem.Die(battle);
}

void HealTotemAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  float healed = 0;
  for (const float share : healAmount) healed += share;
  Fill(text, "EffectRadius", Decimal(totemRadius));
  Fill(text, "HealPercentage", Decimal(healed * 100));
  Fill(text, "EffectDuration", Decimal(duration));
  rules::FillPlaceholders(text, statusEffects, attributes.Tables());
}

// ---- shield

EnumNames NamesOf(ShieldAction::TargetType) {
  static constexpr const char* kNames[] = {"Self", "Team"};
  return MakeNames(kNames);
}

void ShieldAction::Serialize(Archive& ar) {
  SpecialCast::Serialize(ar);
  ar("shieldPercentage", shieldPercentage);
  ar("targetType", targetType);
  ar("targetAmount", targetAmount);
  ar("isProjectile", isProjectile);
  ar("spFactorOnDamaged", spFactorOnDamaged);
  ar("spFactorOnAttack", spFactorOnAttack);
}

void ShieldAction::Act(BattleSimulation& battle, BattleEntity& caster) const {
  const bool isForTeam = targetType == TargetType::Team;
  BeginCast(battle, caster,
            {isForTeam ? GetRandomTeamTarget(battle, caster, targetAmount) : EntityList{caster.shared_from_this()}});
}

void ShieldAction::OnCastPoint(BattleSimulation& battle, BattleEntity& caster, const Aim& aim) const {
  for (const EntityRef& target : aim.targets) {
    const ShieldMessage shield{.entityId = caster.id,
                               .shieldAmount = target->GetAttributeValue(MaxHealth) * shieldPercentage};
    const auto give = [this, &battle, caster = caster.shared_from_this(), target, shield] {
      battle.Run(ChangeGains(battle, caster));
      battle.Send(*target, shield);
    };
    if (isProjectile) {
      battle.Run(Fly(battle, Gift(caster, *target), give));
    } else {
      give();
    }
  }
}

// Runs once for each shield that is given, until the caster's own one breaks.
Process ShieldAction::ChangeGains(BattleSimulation& battle, EntityRef caster) const {
  caster->AddPercentageBonus(SP_Factor_OnDamaged, spFactorOnDamaged);
  caster->AddPercentageBonus(SP_Factor_OnAttack, spFactorOnAttack);
  bool popped = false;
  const Connection connection = battle.On<ShieldPopMessage>().Connect(
      [&popped, id = caster->id](const ShieldPopMessage& message) { popped = popped || message.entityId == id; });
  co_await WaitUntil(popped);
  caster->RemovePercentageBonus(SP_Factor_OnDamaged, spFactorOnDamaged);
  caster->RemovePercentageBonus(SP_Factor_OnAttack, spFactorOnAttack);
}

void ShieldAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  Fill(text, "ShieldPercentage", ToFormattedString(shieldPercentage * 100));
}

// ---- water shield

void WaterShieldAction::Serialize(Archive& ar) {
  SpecialCast::Serialize(ar);
  ar("selfHealPercentage", selfHealPercentage);
  ar("targetAmount", targetAmount);
  ar("statusEffects", statusEffects);
}

void WaterShieldAction::Act(BattleSimulation& battle, BattleEntity& caster) const {
  GetRandomTeamTarget(battle, caster, targetAmount);
  BeginCast(battle, caster, {});
}

void WaterShieldAction::OnCastPoint(BattleSimulation& battle, BattleEntity& caster, const Aim&) const {
  battle.Send(caster,
              HealMessage{.entityId = caster.id, .heal = caster.GetAttributeValue(MaxHealth) * selfHealPercentage});
  ApplyAll(battle, statusEffects, caster, caster);
}

void WaterShieldAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  Fill(text, "HealPercentage", ToFormattedString(selfHealPercentage * 100));
  rules::FillPlaceholders(text, statusEffects, attributes.Tables());
}

// ---- taunt

void TauntAndShieldAction::Serialize(Archive& ar) {
  SpecialAction::Serialize(ar);
  ar("range", range);
  ar("resistance", resistance);
  ar("duration", duration);
  ar("castBackSwing", castBackSwing);
  ar("statusEffects", statusEffects);
}
void TauntAndShieldAction::Check(Problems& problems) const {
  if (!(duration > 0)) problems.Add("duration", "must be above 0");
}

bool TauntAndShieldAction::CanAct(const BattleSimulation& battle, const BattleEntity& entity) const {
  return SpecialAction::CanAct(battle, entity) && HasEnemyInRange(battle.State(), entity, range);
}
void TauntAndShieldAction::Act(BattleSimulation& battle, BattleEntity& caster) const {
  battle.Notify(CustomSfxMessage{caster.id, CustomSfxMessage::Type::Special});
  caster.Begin(battle, Taunt(battle, caster));
}

Process TauntAndShieldAction::Taunt(BattleSimulation& battle, BattleEntity& caster) const {
  using Animation = SpecialEnterAnimationMessage::AnimationType;
  std::vector<StatusEffectId> effects;
  std::vector<EntityId> taunted;
  const auto release = [&] {
    for (const StatusEffectId effect : std::exchange(effects, {})) caster.CancelStatusEffect(battle, effect);
    for (const EntityId id : std::exchange(taunted, {})) {
      BattleEntity* enemy = battle.State().GetEntity(id);
      if (enemy && enemy->tauntedBy == caster.id) enemy->RemoveTaunt(battle);
    }
  };
  co_await IfCancelled(release);

  caster.SetActionPoints(0);
  battle.Notify(SpecialEnterAnimationMessage{caster.id, Animation::Enter0});
  for (BattleEntity& enemy : battle.State().Entities()) {
    if (!IsTargetOf(caster, enemy) || Distance(caster.position, enemy.position) > range) continue;
    enemy.SetTaunt(battle, caster.id);
    taunted.push_back(enemy.id);
  }
  for (const auto& effect : statusEffects) effects.push_back(caster.Apply(battle, *effect, caster));
  co_await Wait(duration);
  battle.Notify(SpecialEnterAnimationMessage{caster.id, Animation::Leave0});
  release();
  co_await Wait(castBackSwing);
}

void TauntAndShieldAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  Fill(text, "EffectRadius", Decimal(range));
  Fill(text, "DamageReduction", Decimal(resistance * 100));
  Fill(text, "EffectDuration", Decimal(duration));
  rules::FillPlaceholders(text, statusEffects, attributes.Tables());
}

}  // namespace morvane::rules
