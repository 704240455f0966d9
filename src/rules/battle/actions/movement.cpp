#include "rules/battle/actions/movement.h"

#include "foundation/content/problems.h"
#include "rules/battle/config/description.h"
#include "rules/battle/config/hero_config.h"

namespace morvane::rules {

// Away from the nearest of those who stand closer to `point` than `radius`, by `force` at most.
template <class Test>
static glm::vec2 Avoid(const BattleState& state, glm::vec2 point, float radius, float force, Test isObstacle) {
  const BattleEntity* nearest = nullptr;
  float shortest = radius;
  for (const BattleEntity& entity : state.Entities()) {
    const float distance = Distance(point, entity.position);
    if (distance >= shortest || !isObstacle(entity)) continue;
    nearest = &entity;
    shortest = distance;
  }
  return nearest ? Shortened(point - nearest->position, force) : glm::vec2(0);
}

Process Move(BattleSimulation& battle, BattleEntity& entity, glm::vec2 destination, float seconds, float jumpHeight) {
  // Looks behind the fighter. Its steps are short, so this only loosens a crowd.
  const glm::vec2 probe = entity.position + (entity.position - destination);
  const auto isOther = [&](const BattleEntity& e) { return e.CanBeTargeted() && &e != &entity; };
  destination += Avoid(battle.State(), probe, 1, 0.4f, isOther);
  battle.Notify(MoveMessage{entity.id, destination, seconds, jumpHeight});
  entity.position = destination;
  co_await Wait(seconds);
}

// ---- walking

void MoveAction::Serialize(Archive& ar) {
  AbstractAction::Serialize(ar);
  ar("movementSpeed", movementSpeed);
}

bool MoveAction::CanAct(const BattleSimulation& battle, const BattleEntity& entity) const {
  return HasEnemyInRange(battle.State(), entity, kMaxRange);
}

void MoveAction::Act(BattleSimulation& battle, BattleEntity& entity) const {
  const BattleEntity* target = GetMovementTarget(battle.State(), entity);
  if (!target) return;
  const float range = entity.config.defaultAttack ? entity.config.defaultAttack->range : 0;
  const float speed =
      static_cast<float>(movementSpeed * entity.GetAttributeValue(HeroAttributeType::MovementSpeedMultiplier));
  // Aims past the target; it attacks before it gets there.
  const glm::vec2 goal = target->position + Direction(entity.position, target->position) * range;
  const glm::vec2 steering = Shortened(goal - entity.position, speed);
  const auto isInTheWay = [&](const BattleEntity& e) { return IsFriendOf(entity, e) && &e != &entity; };
  const glm::vec2 avoidance = Avoid(battle.State(), entity.position + steering, 2.5f, speed * 0.4f, isInTheWay);
  entity.Begin(battle, Move(battle, entity, entity.position + Shortened(steering + avoidance, speed), 0.1f));
}

// ---- charge

void ChargeAction::Serialize(Archive& ar) {
  SpecialAction::Serialize(ar);
  ar("attackAction", attackAction);
  ar("range", range);
  ar("moveDistance", moveDistance);
  ar("moveTime", moveTime);
  ar("jumpHeight", jumpHeight);
}
void ChargeAction::Check(Problems& problems) const {
  if (!(moveTime > 0)) problems.Add("moveTime", "must be above 0");
}

bool ChargeAction::CanAct(const BattleSimulation& battle, const BattleEntity& entity) const {
  return SpecialAction::CanAct(battle, entity) && HasTarget(battle.State(), entity, range);
}

void ChargeAction::Act(BattleSimulation& battle, BattleEntity& charger) const {
  charger.SetActionPoints(0);
  const EntityList targets = GetTargets(battle, charger, TargetType::Default, 1, range);
  BattleEntity& target = *targets.at(0);
  const glm::vec2 way = Direction(charger.position, target.position) * moveDistance;
  const glm::vec2 landing = charger.position + way;
  const float half = moveTime * 0.5f;
  battle.Notify(CastAnimationMessage{charger.id, half, half, CastAnimationMessage::CastType::Special});
  target.Begin(battle, Move(battle, target, target.position + way, moveTime));
  attackAction->TriggerAttack(battle, charger, targets);
  charger.Begin(battle, Move(battle, charger, landing, moveTime, jumpHeight));
}

void ChargeAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  attackAction->FillPlaceholders(text, attributes);
}

// ---- whirlwind

void WhirlWindAction::Serialize(Archive& ar) {
  SpecialAction::Serialize(ar);
  ar("attackActions", attackActions);
  ar("range", range);
  ar("whirlTime", whirlTime);
  ar("backSwing", backSwing);
}
void WhirlWindAction::Check(Problems& problems) const {
  if (attackActions.empty()) problems.Add("attackActions", "a whirlwind needs an attack");
  if (!(whirlTime >= 0 && backSwing > 0)) problems.Add("backSwing", "must be above 0");
}

bool WhirlWindAction::CanAct(const BattleSimulation& battle, const BattleEntity& entity) const {
  return !attackActions.empty() && SpecialAction::CanAct(battle, entity) &&
         HasEnemyInRange(battle.State(), entity, range);
}
void WhirlWindAction::Act(BattleSimulation& battle, BattleEntity& entity) const {
  entity.Begin(battle, Whirl(battle, entity));
}

Process WhirlWindAction::Whirl(BattleSimulation& battle, BattleEntity& entity) const {
  entity.SetActionPoints(0);
  battle.Notify(CastAnimationMessage{entity.id, whirlTime, backSwing, CastAnimationMessage::CastType::Special});
  const float pause = whirlTime / static_cast<float>(attackActions.size());
  for (size_t i = 0; i < attackActions.size(); ++i) {
    if (i > 0) co_await Wait(pause);
    EntityList victims;
    for (BattleEntity& e : battle.State().Entities()) {
      if (IsTargetOf(entity, e) && Distance(entity.position, e.position) <= range)
        victims.push_back(e.shared_from_this());
    }
    attackActions[i]->TriggerAttack(battle, entity, victims);
  }
  co_await Wait(backSwing);
}

void WhirlWindAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  Fill(text, "EffectRadius", Decimal(range));
  Fill(text, "HitCount", std::to_string(attackActions.size()));
  for (const auto& attack : attackActions) attack->FillPlaceholders(text, attributes);
}

}  // namespace morvane::rules
