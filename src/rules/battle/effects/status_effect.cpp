#include "rules/battle/effects/status_effect.h"

#include <algorithm>

#include "foundation/content/problems.h"
#include "rules/battle/actions/attack_action.h"
#include "rules/battle/config/description.h"

namespace morvane::rules {

void AbstractStatusEffectConfig::Serialize(Archive& ar) {
  ar("name", displayName);
  ar("desc", desc);
  ar.Optional("icon", icon);
  ar("modifierList", modifierList);
}

void FillPlaceholders(std::string& text, const StatusEffectList& effects, const BattleTables& tables) {
  for (size_t i = 0; i < effects.size(); ++i) effects[i]->FillPlaceholders(text, std::to_string(i) + "_", tables);
}

// ---- bleeding

void BleedingStatusEffectConfig::Serialize(Archive& ar) {
  AbstractStatusEffectConfig::Serialize(ar);
  ar("bleedDuration", bleedDuration);
  ar("bleedDamageCount", bleedDamageCount);
  ar("bleedDamageAction", bleedDamageAction);
}
void BleedingStatusEffectConfig::Check(Problems& problems) const {
  if (!bleedDamageAction) return;
  const auto& again = bleedDamageAction->statusEffects;
  if (std::any_of(again.begin(), again.end(), [this](const auto& effect) { return effect.Get() == this; }))
    problems.Add("bleedDamageAction", "a wound that bleeds must not open itself again");
}

Process BleedingStatusEffectConfig::Run(BattleSimulation& battle, EntityRef caster, BattleEntity& bearer) const {
  if (bleedDamageCount <= 0) co_await Wait(kNever);
  for (int32_t i = 0; i < bleedDamageCount; ++i) {
    co_await Wait(bleedDuration / bleedDamageCount);
    bleedDamageAction->HitOne(battle, *caster, bearer, true);
  }
}
void BleedingStatusEffectConfig::FillPlaceholders(std::string& text, const std::string& prefix,
                                                  const BattleTables&) const {
  Fill(text, prefix + "StatusEffectDuration", Decimal(bleedDuration));
}

// ---- a sign for a time

void TimedStatusFx::Serialize(Archive& ar) {
  AbstractStatusEffectConfig::Serialize(ar);
  ar("duration", duration);
  ar("fxContext", fxContext);
  ar("fxId", fxId);
}

Process TimedStatusFx::Run(BattleSimulation& battle, EntityRef, BattleEntity& bearer) const {
  const auto show = [&](bool isShown) {
    if (fxContext.empty() || fxId.empty()) return;
    battle.Notify(CustomStatusFxMessage{isShown, bearer.id, bearer.id, fxId, fxContext});
  };
  const auto hide = [&] { show(false); };
  show(true);
  co_await IfCancelled(hide);
  co_await Wait(duration);
  hide();
}
void TimedStatusFx::FillPlaceholders(std::string& text, const std::string& prefix, const BattleTables& tables) const {
  Fill(text, prefix + "StatusEffectDuration", Decimal(duration));
  for (size_t i = 0; i < modifierList.size(); ++i)
    modifierList[i]->FillPlaceholders(text, prefix + std::to_string(i) + "_", tables);
}

}  // namespace morvane::rules
