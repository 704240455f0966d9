#include "rules/battle/simulation/battle_entity.h"

#include <algorithm>
#include <cmath>

#include "foundation/base/to_int.h"
#include "rules/battle/actions/action.h"
#include "rules/battle/config/hero_config.h"
#include "rules/battle/effects/status_effect.h"
#include "rules/battle/simulation/battle_simulation.h"
#include "rules/battle/simulation/damage.h"

namespace morvane::rules {

using enum HeroAttributeType;

EnumNames NamesOf(BattleEntityFormationType) {
  static constexpr const char* kNames[] = {"Unknown", "FrontLine", "BackLine"};
  return MakeNames(kNames);
}

template <class Id>
static Id NewId() {
  static uint32_t last = 0;
  return Id{++last};
}

BattleEntity::BattleEntity(const HeroConfig& type, HeroData hero, AttributeManager attributes)
    : id(NewId<EntityId>()),
      config(type),
      db(std::move(hero)),
      modelReference(type.modelReference),
      attributes_(std::move(attributes)) {
  health = GetAttributeValue(MaxHealth);
}
BattleEntity::BattleEntity(const HeroConfig& type, const HeroData& hero, const BattleTables& tables)
    : BattleEntity(type, hero, AttributeManager(type, hero, tables)) {}
BattleEntity::BattleEntity(const HeroConfig& type, double maxHealth, double defensePhysical, double defenseMagical,
                           double strength, const BattleTables& tables)
    : BattleEntity(type, HeroData(), AttributeManager(maxHealth, defensePhysical, defenseMagical, strength, tables)) {}
BattleEntity::~BattleEntity() = default;

double BattleEntity::HealthFraction() const {
  const double maximum = GetAttributeValue(MaxHealth);
  return maximum > 0 ? std::clamp(health / maximum, 0.0, 1.0) : 0;
}
int32_t BattleEntity::RequiredActionPoints() const { return config.GetRequiredActionPoints(); }

void BattleEntity::AddPercentageBonus(HeroAttributeType type, float factor) {
  const double maximum = GetAttributeValue(MaxHealth);
  attributes_.AddPercentageBonus(type, factor);
  KeepHealthFraction(maximum);
}
void BattleEntity::RemovePercentageBonus(HeroAttributeType type, float factor) {
  const double maximum = GetAttributeValue(MaxHealth);
  attributes_.RemovePercentageBonus(type, factor);
  KeepHealthFraction(maximum);
}
void BattleEntity::KeepHealthFraction(double oldMaximum) {
  if (oldMaximum > 0) health *= GetAttributeValue(MaxHealth) / oldMaximum;
}

void BattleEntity::SetActionPoints(int32_t points) {
  if (points < actionPoints_) allowSpecial = false;
  actionPoints_ = std::min(points, RequiredActionPoints());
}
void BattleEntity::SetShield(double fraction) { shield = GetAttributeValue(MaxHealth) * fraction; }

void BattleEntity::StartFrom(const std::vector<HeroStateData>& states) {
  health = GetAttributeValue(MaxHealth) * GetHealth(states, db.id);
  SetActionPoints(GetActionPoints(states, db.id));
}

const AbstractAction* BattleEntity::ChooseAction(const BattleSimulation& battle) const {
  const bool canUseSpecial = teamId != kPlayerTeam || battle.isAutoBattle || allowSpecial;
  return config.ChooseAction(battle, *this, canUseSpecial);
}

void BattleEntity::Begin(const BattleSimulation& battle, Process next) {
  const Process before = std::exchange(process_, {});
  stun_ = Stun::None;
  if (before) before.Cancel();
  if (!next) return;
  next.Begin(battle.State().Time());
  process_ = std::move(next);
}

void BattleEntity::Leave() {
  process_ = {};
  statusEffects_.clear();
  takesMessages_ = false;
}

// ---- taunts

void BattleEntity::SetTaunt(BattleSimulation& battle, EntityId by) {
  tauntedBy = by;
  battle.Notify(TauntMessage{.tauntedBy = by, .targetId = id});
}
void BattleEntity::RemoveTaunt(BattleSimulation& battle) {
  tauntedBy = EntityId::None;
  battle.Notify(TauntRemoveMessage{id});
}

// ---- status effects

StatusEffectId BattleEntity::Apply(BattleSimulation& battle, const AbstractStatusEffectConfig& effect,
                                   BattleEntity& caster) {
  const auto effectId = NewId<StatusEffectId>();
  battle.Notify(ApplyStatusEffectMessage{caster.id, id, effectId, &effect});
  if (!battle.Reaches(*this)) return effectId;
  StatusEffect applied{effectId, &effect, {}, effect.Run(battle, caster.shared_from_this(), *this)};
  for (const auto& modifier : effect.modifierList) applied.modifiers.push_back(&battle.StartModifier(*modifier, *this));
  applied.process.Begin(battle.State().Time());
  statusEffects_.push_back(std::move(applied));
  return effectId;
}

void BattleEntity::CancelStatusEffect(BattleSimulation& battle, StatusEffectId effectId) {
  const auto effect = std::find_if(statusEffects_.begin(), statusEffects_.end(),
                                   [&](const StatusEffect& e) { return e.id == effectId; });
  if (effect == statusEffects_.end()) return;
  const Process process = effect->process;
  process.Cancel();
  FinishStatusEffect(battle, process);
}

void BattleEntity::FinishStatusEffect(BattleSimulation& battle, const Process& process) {
  const auto effect = std::find_if(statusEffects_.begin(), statusEffects_.end(),
                                   [&](const StatusEffect& e) { return e.process == process; });
  if (effect == statusEffects_.end()) return;
  const StatusEffect ended = std::move(*effect);
  statusEffects_.erase(effect);
  battle.Notify(StatusEffectRemovedMessage{id, ended.id, ended.config});
  for (BattleModifier* modifier : ended.modifiers) battle.RemoveModifier(*modifier);
}

// ---- answers

void BattleEntity::Take(BattleSimulation& battle, const DamageMessage& message) { TakeDamage(battle, *this, message); }

void BattleEntity::Take(BattleSimulation& battle, const HealMessage& message) {
  if (!IsAlive()) return;
  const double missing = GetAttributeValue(MaxHealth) - health;
  const double healed = std::max(0.0, std::min(message.heal * GetAttributeValue(Heal_Factor), missing));
  health += healed;
  battle.Notify(HealMessage::Result{message, healed});
}

void BattleEntity::Take(BattleSimulation&, const ShieldMessage& message) {
  shield = std::max(shield, message.shieldAmount);
}

static Process Stunned(float seconds) { co_await Wait(seconds); }

void BattleEntity::Take(BattleSimulation& battle, const StunMessage& message) {
  Begin(battle, Stunned(message.stunTime));
  stun_ = message.isHidden ? Stun::Hidden : Stun::Visible;
}

void BattleEntity::Take(BattleSimulation&, const RegenerateActionPointsMessage& message) {
  double factor = 1;
  switch (message.regenType) {
    case RegenerateActionPointsMessage::RegenType::Other: break;
    case RegenerateActionPointsMessage::RegenType::AttackingGain: factor = GetAttributeValue(SP_Factor_OnAttack); break;
    case RegenerateActionPointsMessage::RegenType::DamageGain: factor = GetAttributeValue(SP_Factor_OnDamaged); break;
    case RegenerateActionPointsMessage::RegenType::LastHit: factor = GetAttributeValue(SP_Factor_OnLasthit); break;
  }
  SetActionPoints(ToInt(actionPoints_ + std::trunc(factor * message.points)));
}

}  // namespace morvane::rules
