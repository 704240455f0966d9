#include "rules/battle/modifiers/modifier.h"

#include <algorithm>

#include "foundation/content/problems.h"
#include "rules/battle/config/description.h"

namespace morvane::rules {

void AbstractBattleModifierConfig::Serialize(Archive& ar) {
  ar("triggers", triggers);
  ar("targetingCondition", targetingCondition);
}

void AbstractBattleModifierConfig::FillPlaceholders(std::string& text, const std::string&, const BattleTables&) const {
  for (const auto& condition : targetingCondition) condition->FillPlaceholders(text);
  for (const auto& trigger : triggers) trigger->FillPlaceholders(text);
}

// ---- one modifier in one battle

BattleModifier::BattleModifier(BattleSimulation& simulation, const AbstractBattleModifierConfig& config, int32_t team)
    : battle(simulation), owningTeamId(team), config_(config), triggers_(config.triggers.size()) {}
BattleModifier::BattleModifier(BattleSimulation& simulation, const AbstractBattleModifierConfig& config,
                               BattleEntity& owner)
    : battle(simulation),
      owningTeamId(owner.teamId),
      owningEntity(&owner),
      config_(config),
      triggers_(config.triggers.size()) {}

void BattleModifier::Start() {
  if (std::exchange(hasStarted_, true)) return;
  for (size_t i = 0; i < triggers_.size(); ++i) config_.triggers[i]->Start(*this, triggers_[i]);
  config_.Start(*this);
}
void BattleModifier::End() {
  hasEnded_ = true;
  for (TriggerState& trigger : triggers_) trigger.connection.End();
  connections.clear();
  config_.End(*this);
}
void BattleModifier::GiveNotice() {
  if (!hasEnded_) config_.OnChanged(*this);
}

bool BattleModifier::CheckCondition() const {
  for (size_t i = 0; i < triggers_.size(); ++i) {
    if (!config_.triggers[i]->CheckCondition(triggers_[i])) return false;
  }
  return true;
}
void BattleModifier::OnTriggered() {
  if (hasEnded_) return;
  for (size_t i = 0; i < triggers_.size(); ++i) config_.triggers[i]->OnTriggered(*this, triggers_[i]);
}

static void Narrow(std::vector<BattleEntity*>& entities, const AbstractBattleModifierConfig& config,
                   const BattleModifier& modifier) {
  for (const auto& condition : config.targetingCondition) condition->ApplyTargeting(entities, modifier);
}
std::vector<BattleEntity*> BattleModifier::FindTargets() const {
  std::vector<BattleEntity*> entities;
  for (BattleEntity& entity : battle.State().Entities()) entities.push_back(&entity);
  Narrow(entities, config_, *this);
  return entities;
}
bool BattleModifier::IsTarget(BattleEntity& entity) const {
  std::vector<BattleEntity*> entities{&entity};
  Narrow(entities, config_, *this);
  return !entities.empty();
}

// ---- shield at the start

void AdShieldModifierConfig::Serialize(Archive& ar) { ar.Main("shieldPercentage", shieldPercentage); }
void AdShieldModifierConfig::Start(BattleModifier& modifier) const {
  modifier.connections.push_back(modifier.battle.On<BattleStartedMessage>().Connect([this, &modifier](auto&) {
    for (BattleEntity& entity : modifier.battle.State().Entities()) {
      if (entity.teamId != modifier.owningTeamId) continue;
      entity.SetShield(shieldPercentage);
      modifier.battle.Notify(AdShieldMessage{entity.id});
    }
  }));
}

// ---- attributes

void AttributeModifierConfig::Serialize(Archive& ar) {
  AbstractBattleModifierConfig::Serialize(ar);
  ar("attributeType", attributeType);
  ar("attributeModifier", attributeModifier);
}
void AttributeModifierConfig::Check(Problems& problems) const {
  if (attributeType == HeroAttributeType::Unknown) problems.Add("attributeType", "which attribute?");
}

void AttributeModifierConfig::Start(BattleModifier& modifier) const {
  modifier.connections.push_back(
      modifier.battle.On<NewEntityMessage>().Connect([this, &modifier](const NewEntityMessage& message) {
        BattleEntity* entity = modifier.battle.State().GetEntity(message.entityId);
        if (modifier.isActive && entity && modifier.IsTarget(*entity)) Give(modifier, *entity);
      }));
}
void AttributeModifierConfig::Give(BattleModifier& modifier, BattleEntity& entity) const {
  if (std::ranges::find(modifier.entityIds, entity.id) != modifier.entityIds.end()) return;
  entity.AddPercentageBonus(attributeType, attributeModifier);
  modifier.entityIds.push_back(entity.id);
}
void AttributeModifierConfig::OnChanged(BattleModifier& modifier) const {
  const bool isActive = modifier.CheckCondition();
  if (std::exchange(modifier.isActive, isActive) == isActive) return;
  if (!isActive) return End(modifier);
  for (BattleEntity* entity : modifier.FindTargets()) Give(modifier, *entity);
  modifier.OnTriggered();
}
void AttributeModifierConfig::End(BattleModifier& modifier) const {
  for (const EntityId id : std::exchange(modifier.entityIds, {})) {
    if (BattleEntity* entity = modifier.battle.State().GetEntity(id))
      entity->RemovePercentageBonus(attributeType, attributeModifier);
  }
}
void AttributeModifierConfig::FillPlaceholders(std::string& text, const std::string& prefix,
                                               const BattleTables& tables) const {
  const HeroAttributeConfig* attribute = tables.heroTables ? tables.heroTables->GetConfig(attributeType) : nullptr;
  if (attribute) {
    const std::string value = attribute->FormattedValueModificationString(attributeModifier, false, false, false, true);
    Fill(text, prefix + "attributeModifier", value);
    Fill(text, prefix + "AttributeModifier", value);
  }
  AbstractBattleModifierConfig::FillPlaceholders(text, prefix, tables);
}

// ---- lightning

void DealDamageModifier::Serialize(Archive& ar) {
  AbstractBattleModifierConfig::Serialize(ar);
  ar("lightningConfig", lightningConfig);
  ar("damageType", damageType);
  ar("rarity", rarity);
  ar("strength", strength);
}
void DealDamageModifier::Check(Problems& problems) const {
  if (damageType == DamageType::Unknown) problems.Add("damageType", "lightning needs a damage type");
}

// One carrier for all lightning of its kind.
EntityId DealDamageModifier::FindCarrier(BattleSimulation& battle) const {
  for (const BattleEntity& entity : battle.State().Entities()) {
    if (&entity.config == lightningConfig.Get() && entity.isInvulnerable && entity.teamId == kNeutralTeam)
      return entity.id;
  }
  const HeroData hero({}, lightningConfig->heroId, 1, Rarity::Unknown);
  const auto carrier = std::make_shared<BattleEntity>(*lightningConfig, hero, battle.Tables());
  carrier->teamId = kNeutralTeam;
  carrier->isInvulnerable = carrier->isHelper = true;
  battle.BringIn(carrier);
  return carrier->id;
}

void DealDamageModifier::Start(BattleModifier& modifier) const {
  modifier.carrierId = FindCarrier(modifier.battle);
  int64_t levels = 0;
  int64_t count = 0;
  for (const BattleEntity& entity : modifier.battle.State().Entities()) {
    if (entity.teamId != modifier.owningTeamId) continue;
    levels += entity.db.level;
    ++count;
  }
  modifier.averageLevel = count > 0 ? static_cast<int32_t>(levels / count) : 1;
}
void DealDamageModifier::OnChanged(BattleModifier& modifier) const {
  if (!modifier.CheckCondition()) return;
  for (BattleEntity* target : modifier.FindTargets()) {
    modifier.battle.Send(*target, DamageMessage{.entityId = modifier.carrierId,
                                                .baseDamage = strength.GetValue(rarity, modifier.averageLevel),
                                                .attackType = AttackType::Special,
                                                .damageType = damageType});
  }
  modifier.OnTriggered();
}

// ---- stun

void DealStunModifier::Serialize(Archive& ar) {
  AbstractBattleModifierConfig::Serialize(ar);
  ar("stunDuration", stunDuration);
  ar("isHidden", isHidden);
}
void DealStunModifier::Check(Problems& problems) const {
  if (!(stunDuration > 0)) problems.Add("stunDuration", "must be above 0: a stun of no time only frees who is busy");
}
void DealStunModifier::OnChanged(BattleModifier& modifier) const {
  if (!modifier.CheckCondition()) return;
  for (BattleEntity* target : modifier.FindTargets()) {
    if (!target->CanBeTargeted()) continue;  // a stunned totem would stand for ever
    modifier.battle.Send(*target, StunMessage{.stunTime = stunDuration, .isHidden = isHidden});
  }
  modifier.OnTriggered();
}
void DealStunModifier::FillPlaceholders(std::string& text, const std::string& prefix,
                                        const BattleTables& tables) const {
  Fill(text, prefix + "stunDuration", Decimal(stunDuration), Case::DoesNotMatter);
  AbstractBattleModifierConfig::FillPlaceholders(text, prefix, tables);
}

// ---- lifesteal

void LifestealModifier::Serialize(Archive& ar) {
  AbstractBattleModifierConfig::Serialize(ar);
  ar("lifestealPercentage", lifestealPercentage);
}
void LifestealModifier::Start(BattleModifier& modifier) const {
  modifier.connections.push_back(modifier.battle.On<DamageMessage>().Connect([this, &modifier](DamageMessage& message) {
    BattleEntity* attacker = modifier.isActive ? modifier.battle.State().GetEntity(message.entityId) : nullptr;
    if (attacker && modifier.IsTarget(*attacker)) message.lifesteal += lifestealPercentage;
  }));
}
void LifestealModifier::OnChanged(BattleModifier& modifier) const { modifier.isActive = modifier.CheckCondition(); }
void LifestealModifier::FillPlaceholders(std::string& text, const std::string& prefix,
                                         const BattleTables& tables) const {
  Fill(text, prefix + "lifestealPercentage", Decimal(lifestealPercentage * 100));
  AbstractBattleModifierConfig::FillPlaceholders(text, prefix, tables);
}

// ---- gifts

static void HealByShare(BattleSimulation& battle, BattleEntity& entity, float share) {
  battle.Send(entity, HealMessage{.entityId = entity.id,
                                  .heal = entity.GetAttributeValue(HeroAttributeType::MaxHealth) * share});
}

// True only at the first notice at which all triggers hold.
static bool IsDue(BattleModifier& modifier) {
  return !modifier.isActive && (modifier.isActive = modifier.CheckCondition());
}

void RegenerateActionPointsModifier::Serialize(Archive& ar) {
  AbstractBattleModifierConfig::Serialize(ar);
  ar("actionPoints", actionPoints);
}
void RegenerateActionPointsModifier::OnChanged(BattleModifier& modifier) const {
  if (!IsDue(modifier)) return;
  for (BattleEntity* target : modifier.FindTargets())
    modifier.battle.Send(*target, RegenerateActionPointsMessage{.points = actionPoints});
}
void RegenerateActionPointsModifier::FillPlaceholders(std::string& text, const std::string& prefix,
                                                      const BattleTables& tables) const {
  Fill(text, prefix + "actionPoints", std::to_string(actionPoints));
  AbstractBattleModifierConfig::FillPlaceholders(text, prefix, tables);
}

void RegenerateHealthModifier::Serialize(Archive& ar) {
  AbstractBattleModifierConfig::Serialize(ar);
  ar("healPercentage", healPercentage);
}
void RegenerateHealthModifier::OnChanged(BattleModifier& modifier) const {
  if (!IsDue(modifier)) return;
  for (BattleEntity* target : modifier.FindTargets()) HealByShare(modifier.battle, *target, healPercentage);
}
void RegenerateHealthModifier::FillPlaceholders(std::string& text, const std::string& prefix,
                                                const BattleTables& tables) const {
  Fill(text, prefix + "healPercentage", ToFormattedString(healPercentage * 100));
  AbstractBattleModifierConfig::FillPlaceholders(text, prefix, tables);
}

// ---- survival

void SurvivalModifier::Serialize(Archive& ar) {
  AbstractBattleModifierConfig::Serialize(ar);
  ar("healPercentage", healPercentage);
}
void SurvivalModifier::Start(BattleModifier& modifier) const {
  modifier.connections.push_back(modifier.battle.On<ShouldBlockFatalWoundMessage>().Connect(
      [this, &modifier](ShouldBlockFatalWoundMessage& message) {
        if (message.isBlocked || !modifier.CheckCondition()) return;
        BattleEntity* wounded = modifier.battle.State().GetEntity(message.entityId);
        if (!wounded || wounded->isHelper || !modifier.IsTarget(*wounded)) return;
        HealByShare(modifier.battle, *wounded, healPercentage);
        modifier.OnTriggered();
        message.isBlocked = true;
      }));
}
void SurvivalModifier::FillPlaceholders(std::string& text, const std::string& prefix,
                                        const BattleTables& tables) const {
  Fill(text, prefix + "healPercentage", ToFormattedString(healPercentage * 100));
  AbstractBattleModifierConfig::FillPlaceholders(text, prefix, tables);
}

}  // namespace morvane::rules
