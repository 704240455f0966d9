#pragma once
// Rules that designers lay on a battle or on a fighter: when the triggers say so, something happens to those whom the
// targeting conditions let through.
//
// The configuration never changes. What one modifier remembers in one battle stands in its `BattleModifier`, which the
// simulation keeps from the start of the battle, or of the status effect, to its end. A pause changes nothing in it.
#include <string>
#include <vector>

#include "rules/battle/config/hero_config.h"
#include "rules/battle/modifiers/targeting_condition.h"
#include "rules/battle/modifiers/trigger.h"
#include "rules/battle/simulation/battle_simulation.h"

namespace morvane::rules {

struct AbstractBattleModifierConfig : Asset {
  std::vector<AssetRef<AbstractTrigger>> triggers;
  std::vector<AssetRef<AbstractTargetingCondition>> targetingCondition;

  virtual void Start(BattleModifier&) const {}
  // A trigger gave notice. Nothing happens without one.
  virtual void OnChanged(BattleModifier&) const {}
  virtual void End(BattleModifier&) const {}
  // Several modifiers in one text are told apart by the prefix of their placeholders.
  virtual void FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const;

  void Serialize(Archive& ar) override;
};

class BattleModifier {
 public:
  BattleModifier(BattleSimulation& simulation, const AbstractBattleModifierConfig& config, int32_t team);
  BattleModifier(BattleSimulation& simulation, const AbstractBattleModifierConfig& config, BattleEntity& owner);
  BattleModifier(const BattleModifier&) = delete;
  BattleModifier& operator=(const BattleModifier&) = delete;

  BattleSimulation& battle;
  const int32_t owningTeamId;
  const BattleEntity* const owningEntity = nullptr;  // when it belongs to a status effect

  void Start();  // once
  void End();
  void GiveNotice();

  bool CheckCondition() const;  // whether all triggers hold
  void OnTriggered();           // it acted: counts, and lets triggers repeat
  std::vector<BattleEntity*> FindTargets() const;
  bool IsTarget(BattleEntity& entity) const;

  // ---- what the kinds of modifiers remember
  bool isActive = false;
  std::vector<EntityId> entityIds;  // who got a bonus
  EntityId carrierId{};             // whose lightning it is
  int32_t averageLevel = 0;
  std::vector<Connection> connections;

 private:
  const AbstractBattleModifierConfig& config_;
  bool hasStarted_ = false;
  bool hasEnded_ = false;  // though something that it caused may still be at work
  std::vector<TriggerState> triggers_;
};

// The player's heroes begin with a shield.
struct AdShieldModifierConfig final : AbstractBattleModifierConfig {
  float shieldPercentage = 1;
  void Start(BattleModifier& modifier) const override;
  void Serialize(Archive& ar) override;
};

// Changes an attribute as long as the triggers hold.
struct AttributeModifierConfig final : AbstractBattleModifierConfig {
  HeroAttributeType attributeType = HeroAttributeType::Unknown;
  float attributeModifier = 1;  // a factor
  void Start(BattleModifier& modifier) const override;
  void OnChanged(BattleModifier& modifier) const override;
  void End(BattleModifier& modifier) const override;
  void FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  void Give(BattleModifier& modifier, BattleEntity& entity) const;
};

// Lightning, from a carrier that nobody can touch.
struct DealDamageModifier final : AbstractBattleModifierConfig {
  AssetRef<HeroConfig> lightningConfig;
  DamageType damageType = DamageType::Unknown;
  Rarity rarity = Rarity::Unknown;
  HeroStat strength;
  void Start(BattleModifier& modifier) const override;
  void OnChanged(BattleModifier& modifier) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  EntityId FindCarrier(BattleSimulation& battle) const;
};

struct DealStunModifier final : AbstractBattleModifierConfig {
  float stunDuration = 0;
  bool isHidden = false;
  void OnChanged(BattleModifier& modifier) const override;
  void FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// Attackers heal by a share of their damage.
struct LifestealModifier final : AbstractBattleModifierConfig {
  float lifestealPercentage = 0;
  void Start(BattleModifier& modifier) const override;
  void OnChanged(BattleModifier& modifier) const override;
  void FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const override;
  void Serialize(Archive& ar) override;
};

// Gives action points, once.
struct RegenerateActionPointsModifier final : AbstractBattleModifierConfig {
  int32_t actionPoints = 0;
  void OnChanged(BattleModifier& modifier) const override;
  void FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const override;
  void Serialize(Archive& ar) override;
};

// Heals, once.
struct RegenerateHealthModifier final : AbstractBattleModifierConfig {
  float healPercentage = 0;
  void OnChanged(BattleModifier& modifier) const override;
  void FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const override;
  void Serialize(Archive& ar) override;
};

// Saves a fighter who would die, without waiting for a notice.
struct SurvivalModifier final : AbstractBattleModifierConfig {
  float healPercentage = 0;
  void Start(BattleModifier& modifier) const override;
  void FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
