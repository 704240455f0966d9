#include "rules/battle/actions/strikes.h"

#include "foundation/content/problems.h"
#include "rules/battle/actions/projectile.h"
#include "rules/battle/config/description.h"
#include "rules/battle/config/hero_config.h"

namespace morvane::rules {

// ---- helpers

EnumNames NamesOf(SpawnAction::SpawnFormation) {
  static constexpr const char* kNames[] = {"Unknown", "DualSpawnRightLeft"};
  return MakeNames(kNames);
}

void SpawnAction::Serialize(Archive& ar) {
  SpecialCast::Serialize(ar);
  ar("spawnConfig", spawnConfig);
  ar("spawnFormation", spawnFormation);
  ar("duration", duration);
  ar("invulnerable", invulnerable);
}
void SpawnAction::Check(Problems& problems) const {
  SpecialCast::Check(problems);
  if (spawnFormation == SpawnFormation::Unknown) problems.Add("spawnFormation", "nobody spawns without a formation");
}

bool SpawnAction::CanAct(const BattleSimulation& battle, const BattleEntity& entity) const {
  return spawnFormation == SpawnFormation::DualSpawnRightLeft && SpecialCast::CanAct(battle, entity) &&
         HasEnemyInRange(battle.State(), entity, kMaxRange);
}
void SpawnAction::Act(BattleSimulation& battle, BattleEntity& caster) const {
  BattleEntity* enemy = GetNearestTarget(battle.State(), caster, kMaxRange);
  BeginCast(battle, caster, {{enemy->shared_from_this()}});
}

void SpawnAction::OnCastPoint(BattleSimulation& battle, BattleEntity& caster, const Aim& aim) const {
  const glm::vec2 ahead = Direction(caster.position, aim.targets[0]->position);
  const glm::vec2 right(ahead.y, -ahead.x);
  SpawnAt(battle, caster, caster.position + right);
  SpawnAt(battle, caster, caster.position - right);
}

static Process DieAfter(BattleSimulation& battle, EntityRef entity, float seconds) {
  co_await Wait(seconds);
  entity->Die(battle);
}

void SpawnAction::SpawnAt(BattleSimulation& battle, BattleEntity& caster, glm::vec2 place) const {
  const auto spawn = [this, &battle, caster = caster.shared_from_this(), place] {
    BattleEntity& helper = BringHelper(battle, *caster, *spawnConfig, place, invulnerable);
    battle.Run(DieAfter(battle, helper.shared_from_this(), duration));
  };
  battle.Run(Fly(battle, ThrownTo(caster, place, GetAttackType()), spawn));
}

void SpawnAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  Fill(text, "SpawnDuration", Decimal(duration));
  if (spawnConfig->defaultAttack) spawnConfig->defaultAttack->FillPlaceholders(text, attributes);
}

// ---- flurry

void FlurryAction::Serialize(Archive& ar) {
  SpecialAction::Serialize(ar);
  ar("attackAction", attackAction);
  ar("targetCount", targetCount);
  ar("attackCycleDuration", attackCycleDuration);
}
void FlurryAction::Check(Problems& problems) const {
  if (targetCount < 1) problems.Add("targetCount", "must be 1 or more");
  if (!(attackCycleDuration >= 0)) problems.Add("attackCycleDuration", "must not be below 0");
}

bool FlurryAction::CanAct(const BattleSimulation& battle, const BattleEntity& entity) const {
  return SpecialAction::CanAct(battle, entity) && HasTarget(battle.State(), entity, attackAction->range);
}
void FlurryAction::Act(BattleSimulation& battle, BattleEntity& hero) const {
  EntityList targets = GetTargets(battle, hero, TargetType::Default, targetCount, attackAction->range);
  hero.Begin(battle, Strike(battle, hero, std::move(targets)));
}

Process FlurryAction::Strike(BattleSimulation& battle, BattleEntity& hero, EntityList targets) const {
  constexpr float kFxDelay = 0.05f;
  const float cycle = attackCycleDuration;
  const glm::vec2 start = hero.position;
  const auto animate = [&](std::string_view state, float seconds) {
    battle.Notify(AnimationStateMessage{hero.id, state, seconds, kFxDelay});
  };
  const auto goBack = [&] {
    battle.Notify(MoveMessage{hero.id, start});
    animate("FightIdle", kFxDelay);
  };
  co_await IfCancelled(goBack);

  battle.Notify(CustomSfxMessage{hero.id, CustomSfxMessage::Type::Special});
  animate("Custom0", cycle);
  co_await Wait(cycle);
  hero.SetActionPoints(0);
  battle.Notify(CustomFxMessage{hero.id, hero.id, "cloud"});
  for (const EntityRef& target : targets) {
    battle.Notify(CustomSfxMessage{hero.id, CustomSfxMessage::Type::Custom, "slash"});
    battle.Notify(MoveMessage{hero.id, target->position});
    battle.Notify(LookAtMessage{hero.id, target->position, true});
    animate("Custom1", cycle + kFxDelay);
    attackAction->HitOne(battle, hero, *target, true);
    co_await Wait(kFxDelay);
    battle.Notify(CustomFxMessage{hero.id, target->id, "cloudAttack"});
    co_await Wait(cycle);
  }
  battle.Notify(MoveMessage{hero.id, start});
  animate("Custom2", cycle + kFxDelay);
  co_await Wait(kFxDelay);
  battle.Notify(LookAtMessage{hero.id, targets[0]->position, true});
  co_await Wait(cycle);
  animate("FightIdle", cycle);
}

void FlurryAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  Fill(text, "TargetAmount", std::to_string(targetCount));
  attackAction->FillPlaceholders(text, attributes);
}

// ---- hawk

void AmberAction::Serialize(Archive& ar) {
  SpecialCast::Serialize(ar);
  ar("attackAction", attackAction);
}

bool AmberAction::CanAct(const BattleSimulation& battle, const BattleEntity& entity) const {
  return SpecialCast::CanAct(battle, entity) && HasTarget(battle.State(), entity, attackAction->range);
}
void AmberAction::Act(BattleSimulation& battle, BattleEntity& hero) const {
  BeginCast(battle, hero, {GetTargets(battle, hero, TargetType::Default, 1, attackAction->range)});
}

void AmberAction::OnCastPoint(BattleSimulation& battle, BattleEntity& hero, const Aim& aim) const {
  const EntityRef& target = aim.targets[0];
  const auto strike = [this, &battle, hero = hero.shared_from_this(), target] {
    attackAction->Hit(battle, *hero, *target);
    battle.Notify(ShowEntityTmMessage{hero->id, "hawk", true});
  };
  battle.Notify(ShowEntityTmMessage{hero.id, "hawk", false});
  battle.Run(Fly(battle, attackAction->ShotAt(hero, *target), strike));
}

void AmberAction::FillPlaceholders(std::string& text, const AttributeManager& attributes) const {
  attackAction->FillPlaceholders(text, attributes);
}

}  // namespace morvane::rules
