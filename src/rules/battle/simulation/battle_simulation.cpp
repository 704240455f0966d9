#include "rules/battle/simulation/battle_simulation.h"

#include <algorithm>
#include <stdexcept>

#include "rules/battle/actions/action.h"
#include "rules/battle/modifiers/modifier.h"
#include "rules/battle/simulation/targeting.h"

namespace morvane::rules {

// The teams come one after the other, so in most frames the first and the last fighter show that the battle goes on.
static bool AreBothEndsOpposed(const std::vector<EntityRef>& slots) {
  const auto fights = [](const EntityRef& entity) { return entity && entity->CanBeTargeted(); };
  const auto first = std::find_if(slots.begin(), slots.end(), fights);
  return first != slots.end() && (*first)->teamId != (*std::find_if(slots.rbegin(), slots.rend(), fights))->teamId;
}

BattleSimulation::BattleSimulation(const BattleTables& tables, int32_t seed)
    : BattleSimulation(tables, std::make_unique<RandomManager>(seed)) {}
BattleSimulation::BattleSimulation(const BattleTables& tables, std::unique_ptr<IRandomManager> random)
    : tables_(tables), random_(std::move(random)) {}

// The processes of fighters hold other fighters, which would keep them all alive.
BattleSimulation::~BattleSimulation() {
  for (BattleEntity& entity : state_.Entities()) entity.Leave();
}

void BattleSimulation::AddModifier(const AbstractBattleModifierConfig& modifier, int32_t owningTeam) {
  modifiers_.push_back(std::make_unique<BattleModifier>(*this, modifier, owningTeam));
  if (isStarted_) modifiers_.back()->Start();
}
BattleModifier& BattleSimulation::StartModifier(const AbstractBattleModifierConfig& modifier, BattleEntity& owner) {
  modifiers_.push_back(std::make_unique<BattleModifier>(*this, modifier, owner));
  BattleModifier& started = *modifiers_.back();
  started.Start();
  return started;
}
void BattleSimulation::RemoveModifier(BattleModifier& modifier) {
  modifier.End();
  std::erase_if(processes_, [&](const OwnedProcess& p) { return p.owner == &modifier; });
  const auto at =
      std::find_if(modifiers_.begin(), modifiers_.end(), [&](const auto& m) { return m.get() == &modifier; });
  removedModifiers_.push_back(std::move(*at));
  modifiers_.erase(at);
}

void BattleSimulation::AddEntity(EntityRef entity) {
  quietUntil_ = 0;
  if (state_.GetEntity(entity->id)) throw std::logic_error("nobody can be in a battle twice");
  if (state_.gaps_.empty()) {
    state_.slots_.push_back(std::move(entity));
  } else {
    state_.slots_[state_.gaps_.back()] = std::move(entity);
    state_.gaps_.pop_back();
  }
}
void BattleSimulation::BringIn(EntityRef entity) {
  entity->takesMessages_ = true;
  const EntityId id = entity->id;
  AddEntity(std::move(entity));
  Notify(NewEntityMessage{id});
}
void BattleSimulation::RemoveEntity(EntityId id) {
  for (size_t i = 0; i < state_.slots_.size(); ++i) {
    if (!state_.slots_[i] || state_.slots_[i]->id != id) continue;
    const EntityRef entity = std::exchange(state_.slots_[i], nullptr);
    state_.gaps_.push_back(i);
    for (const auto& effect : entity->statusEffects_) {
      for (BattleModifier* modifier : effect.modifiers) RemoveModifier(*modifier);
    }
    entity->Leave();
    return;
  }
}

void BattleSimulation::OnPlay() {
  isStarted_ = true;
  for (BattleEntity& entity : state_.Entities()) entity.takesMessages_ = true;
  for (size_t i = 0; i < modifiers_.size(); ++i) modifiers_[i]->Start();
}
void BattleSimulation::OnPause() { isStarted_ = false; }

void BattleSimulation::Send(BattleEntity& target, DamageMessage message) {
  quietUntil_ = 0;
  message.targetId = target.id;
  if (isStarted_) On<DamageMessage>()(message);
  messages_.push_back(message);
  if (Reaches(target)) target.Take(*this, message);
}

void BattleSimulation::Run(Process process, const BattleModifier* owner) {
  quietUntil_ = 0;
  process.Begin(state_.Time());
  processes_.push_back({std::move(process), owner});
}

BattleSimulation::Report BattleSimulation::Simulate(double horizon, int32_t steps) {
  while (steps-- > 0 && Step(horizon) && !GetRemainingTeams(state_).isDecided) {}
  reported_.clear();
  reported_.swap(messages_);
  return {reported_, AreBothEndsOpposed(state_.slots_) ? std::nullopt : GetRemainingTeams(state_).last};
}

// False when nothing happens before the horizon.
bool BattleSimulation::Step(double horizon) {
  removedModifiers_.clear();
  if (horizon <= quietUntil_) return false;
  const Event event = NextEvent();
  if (event.time >= horizon) {
    if (!event.isSomebodyIdle) quietUntil_ = event.time;
    return false;
  }
  state_.time_ = std::max(state_.time_, event.time);
  if (event.action) {
    event.action->Act(*this, *event.owner);
  } else {
    const Process process = *event.process;
    process.Step(state_.time_);
    if (process.Done()) Finish(event, process);
  }
  return true;
}

// The earliest event. Of several at the same time, the effects on the first fighter come first, then that fighter, then
// the next one in the same way, and last what belongs to nobody.
BattleSimulation::Event BattleSimulation::NextEvent() const {
  const double now = state_.Time();
  Event next;
  const auto offer = [&](const Process& process, BattleEntity* owner) {
    const double due = process.Due(now);
    if (due < next.time) next = {due, owner, &process, nullptr, next.isSomebodyIdle};
    return due != kNever;
  };
  for (BattleEntity& entity : state_.Entities()) {
    if (!entity.IsAlive()) continue;
    for (const auto& effect : entity.statusEffects_) offer(effect.process, &entity);
    if (!offer(entity.process_, &entity) && next.time > now) {
      next.isSomebodyIdle = true;
      if (const AbstractAction* action = entity.ChooseAction(*this)) next = {now, &entity, nullptr, action};
    }
    if (next.time <= now) return next;
  }
  for (const OwnedProcess& process : processes_) offer(process.process, nullptr);
  return next;
}

void BattleSimulation::Finish(const Event& event, const Process& process) {
  if (!event.owner) {
    std::erase_if(processes_, [&](const OwnedProcess& p) { return p.process == process; });
  } else if (event.owner->process_ == process) {
    event.owner->process_ = {};
  } else {
    event.owner->FinishStatusEffect(*this, process);
  }
}

}  // namespace morvane::rules
