#include "views/dungeon/world/idle_battle_view.h"

#include "views/battle/presenter.h"

namespace morvane::views {

void IdleBattleView::Update() {
  if (!battle_) return;
  if (round_ != battle_->Round()) {
    fighters_->Clear();
    round_ = battle_->Round();
  }
  const BattleState* state = battle_->State();
  if (!state) return;
  for (const BattleMessage& message : battle_->Messages()) {
    const auto* death = std::get_if<DeathMessage>(&message);
    const BattleEntityView* fallen = death ? fighters_->TryGetView(death->entityId) : nullptr;
    if (fallen && crystalEmitter_) SpawnFx(crystalEmitter_, fallen->Object());
    PresentIdle(message, *state, *fighters_);
  }
  ShowNewcomers(*state);
}

void IdleBattleView::ShowNewcomers(const BattleState& state) {
  for (BattleEntity& fighter : state.Entities()) {
    if (fighter.IsAlive() && !fighters_->TryGetView(fighter.id)) PresentNewEntity(fighter, *fighters_);
  }
}

// Nobody sees what happens meanwhile: all of them are shown anew.
void IdleBattleView::OnDisable() {
  if (fighters_) fighters_->Clear();
  round_ = -1;
}

void IdleBattleView::Serialize(Archive& ar) {
  ar("fighters", fighters_);
  ar.Optional("crystalEmitter", crystalEmitter_);
}

}  // namespace morvane::views
