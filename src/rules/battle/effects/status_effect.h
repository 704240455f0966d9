#pragma once
// What lies on a fighter for a while: modifiers that work for it, a sign that is seen, wounds that bleed.
#include <string>
#include <vector>

#include "foundation/text/text.h"
#include "rules/battle/modifiers/modifier.h"
#include "rules/battle/simulation/battle_simulation.h"

namespace morvane::rules {

struct AbstractStatusEffectConfig;
struct AttackAction;

using StatusEffectList = std::vector<AssetRef<AbstractStatusEffectConfig>>;
// The effects of an action are told apart by "0_", "1_" and so on, their modifiers by "0_0_".
void FillPlaceholders(std::string& text, const StatusEffectList& effects, const BattleTables& tables);

// Each application runs by itself, also when the same effect lies on the fighter already.
struct AbstractStatusEffectConfig : Asset {
  LocalizableTextProperty displayName;
  LocalizableTextProperty desc;
  PictureRef icon;
  std::vector<AssetRef<AbstractBattleModifierConfig>> modifierList;

  // The effect ends with its process.
  virtual Process Run(BattleSimulation& battle, EntityRef caster, BattleEntity& bearer) const = 0;
  virtual void FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const = 0;
  void Serialize(Archive& ar) override;
};

struct BleedingStatusEffectConfig final : AbstractStatusEffectConfig {
  double bleedDuration = 0;
  int32_t bleedDamageCount = 0;  // with none, the modifiers stay for the whole battle
  AssetRef<AttackAction> bleedDamageAction;

  Process Run(BattleSimulation& battle, EntityRef caster, BattleEntity& bearer) const override;
  void FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct TimedStatusFx final : AbstractStatusEffectConfig {
  double duration = 0;
  std::string fxContext;
  std::string fxId;

  Process Run(BattleSimulation& battle, EntityRef caster, BattleEntity& bearer) const override;
  void FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
