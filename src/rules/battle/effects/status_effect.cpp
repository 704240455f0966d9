#include "rules/battle/effects/status_effect.h"

#include <algorithm>

#include "foundation/problems.h"
#include "rules/battle/actions/attack_action.h"

namespace morvane::rules {

void AbstractStatusEffectConfig::Serialize(Archive& ar) {
  ar.Optional("icon", icon);
  ar("modifierList", modifierList);
}

// ---- bleeding

void BleedingStatusEffectConfig::Serialize(Archive& ar) {
  AbstractStatusEffectConfig::Serialize(ar);
  ar("bleedDuration", bleedDuration);
  ar("bleedDamageCount", bleedDamageCount);
  ar("bleedDamageAction", bleedDamageAction);
}
void BleedingStatusEffectConfig::Check(Problems& problems) const {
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

}  // namespace morvane::rules
