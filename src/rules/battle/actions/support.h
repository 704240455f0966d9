#pragma once
// Specials that help the own side: heal, healing totem, shields, and the taunt that draws all blows.
#include <string>
#include <vector>

#include "rules/battle/actions/action.h"
#include "rules/battle/effects/status_effect.h"

namespace morvane::rules {

// Heals friends by chance, wounded or not.
struct HealAction final : SpecialCast {
  float healPercentage = 1;  // of the friend's maximum health
  int32_t targetAmount = 1;
  bool isProjectile = false;

  void Act(BattleSimulation& battle, BattleEntity& healer) const override;
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;

 private:
  void OnCastPoint(BattleSimulation& battle, BattleEntity& healer, const Aim& aim) const override;
};

// Throws a totem amid the caster's friends. It heals those of them who stand near, in pulses, and then falls over.
struct HealTotemAction final : SpecialCast {
  AssetRef<HeroConfig> totemConfig;
  float duration = 3;
  float totemRadius = 3;
  std::vector<float> healAmount;   // a pulse each, as shares of maximum health
  StatusEffectList statusEffects;  // for those who stand near at the end

  void Act(BattleSimulation& battle, BattleEntity& caster) const override;
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;

 private:
  void OnCastPoint(BattleSimulation& battle, BattleEntity& caster, const Aim& aim) const override;
  Process Stand(BattleSimulation& battle, BattleEntity& totem) const;
};

// Shields the caster or friends. While the caster's own shield holds, it gains points at another pace.
struct ShieldAction final : SpecialCast {
  enum class TargetType : int32_t { Self, Team };
  float shieldPercentage = 1;  // of maximum health
  TargetType targetType = TargetType::Self;
  int32_t targetAmount = 1;
  bool isProjectile = false;
  float spFactorOnDamaged = 1;
  float spFactorOnAttack = 1;

  void Act(BattleSimulation& battle, BattleEntity& caster) const override;
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;

 private:
  void OnCastPoint(BattleSimulation& battle, BattleEntity& caster, const Aim& aim) const override;
  Process ChangeGains(BattleSimulation& battle, EntityRef caster) const;
};
EnumNames NamesOf(ShieldAction::TargetType);

// Heals the caster and lays effects on it.
struct WaterShieldAction final : SpecialCast {
  float selfHealPercentage = 1;
  int32_t targetAmount = 1;  // drawn and not used, which keeps seeded battles as they are
  StatusEffectList statusEffects;

  void Act(BattleSimulation& battle, BattleEntity& caster) const override;
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;

 private:
  void OnCastPoint(BattleSimulation& battle, BattleEntity& caster, const Aim& aim) const override;
};

// Makes all enemies around attack the caster, which is protected meanwhile.
struct TauntAndShieldAction final : SpecialAction {
  float range = 0;
  float resistance = 0.95f;  // for the description; the effects protect
  float duration = 3;
  float castBackSwing = 0.25f;
  StatusEffectList statusEffects;

  bool CanAct(const BattleSimulation& battle, const BattleEntity& entity) const override;
  void Act(BattleSimulation& battle, BattleEntity& caster) const override;
  float Reach() const override { return range; }
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  Process Taunt(BattleSimulation& battle, BattleEntity& caster) const;
};

}  // namespace morvane::rules
