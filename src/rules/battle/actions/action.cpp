#include "rules/battle/actions/action.h"

#include "foundation/content/problems.h"

namespace morvane::rules {

void AbstractAction::Serialize(Archive& ar) {
  ar.Optional("icon", icon);
  ar("desc", desc);
}
void SpecialAction::Serialize(Archive& ar) {
  AbstractAction::Serialize(ar);
  ar("actionPointCost", actionPointCost);
}
void SpecialCast::Serialize(Archive& ar) {
  SpecialAction::Serialize(ar);
  ar("castPoint", castPoint);
  ar("castBackSwing", castBackSwing);
}
void SpecialCast::Check(Problems& problems) const {
  if (!(castPoint + castBackSwing > 0)) problems.Add("castPoint", "a cast must take time");
}

void SpecialCast::BeginCast(BattleSimulation& battle, BattleEntity& caster, Aim aim) const {
  caster.Begin(battle, Cast(battle, caster, std::move(aim)));
}
Process SpecialCast::Cast(BattleSimulation& battle, BattleEntity& caster, Aim aim) const {
  battle.Notify(CastAnimationMessage{caster.id, castPoint, castBackSwing, CastAnimationMessage::CastType::Special});
  co_await Wait(castPoint);
  caster.SetActionPoints(0);
  OnCastPoint(battle, caster, aim);
  co_await Wait(castBackSwing);
}

}  // namespace morvane::rules
