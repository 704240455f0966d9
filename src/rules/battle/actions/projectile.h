#pragma once
// What flies through the air: arrows, gifts for friends, helpers that are thrown to a place.
//
//   battle.Run(Fly(battle, ProjectileMessage{...}, [&battle, target = target.shared_from_this()] { ... }));
//
// It arrives whatever has become of those who threw it and of its target.
#include "rules/battle/simulation/targeting.h"

namespace morvane::rules {

template <class Message, class Arrive>
Process Fly(BattleSimulation& battle, Message message, Arrive arrive) {
  battle.Notify(message);
  co_await Wait(message.timeToFly);
  arrive();
}

// What friends throw to each other.
inline ProjectileMessage Gift(const BattleEntity& from, const BattleEntity& to) {
  return {from.id, to.id, Distance(from.position, to.position) / 25, AttackType::Special};
}
inline ProjectilePositionMessage ThrownTo(const BattleEntity& from, glm::vec2 place, AttackType attackType) {
  return {from.id, place, 2, Distance(from.position, place) / 15, attackType};
}

// Somebody new on the caster's side, as strong as a hero of the caster's level and rarity.
BattleEntity& BringHelper(BattleSimulation& battle, const BattleEntity& caster, const HeroConfig& type, glm::vec2 place,
                          bool isInvulnerable);

}  // namespace morvane::rules
