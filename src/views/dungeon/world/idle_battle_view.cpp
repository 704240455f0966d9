#include "views/dungeon/world/idle_battle_view.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "views/battle/effects/presenter.h"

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
    if (!fighter.IsAlive() || fighters_->TryGetView(fighter.id)) continue;
    if (fighter.teamId == kPlayerTeam) {
      fighters_->GetView(fighter);  // without a bar: nothing can hurt him
    } else {
      PresentNewEntity(fighter, *fighters_);
    }
  }
}

// ---- who stands where

static bool IsHero(const BattleEntityView& view) { return view.Entity().teamId == kPlayerTeam; }

// The enemy who is being hit, or will be: the nearest one.
const BattleEntityView* IdleBattleView::FindOpponent() const {
  glm::vec2 hero(0);
  fighters_->Each([&](const BattleEntityView& view) {
    if (IsHero(view)) hero = view.Entity().position;
  });
  const auto rank = [hero](const BattleEntityView& view) {
    return std::pair(view.Entity().health, glm::distance(hero, view.Entity().position));
  };
  const BattleEntityView* opponent = nullptr;
  fighters_->Each([&](const BattleEntityView& view) {
    if (!IsHero(view) && view.Entity().IsAlive() && (!opponent || rank(view) < rank(*opponent))) opponent = &view;
  });
  return opponent;
}

const SceneObject& IdleBattleView::MarkOf(const BattleEntityView& view, const BattleEntityView* opponent) const {
  if (IsHero(view)) return *heroMark_;
  if (!view.Entity().IsAlive()) return *fallenMark_;
  return &view == opponent ? *opponentMark_ : *waitingMark_;
}

// Has to run before bars and numbers look where their fighters are.
void IdleBattleView::Animate() {
  constexpr float kHurry = 4;
  std::erase_if(actors_, [](const Actor& actor) { return !actor.view; });
  const BattleEntityView* opponent = FindOpponent();
  fighters_->Each([&](BattleEntityView& view) {
    const glm::vec3 spot = MarkOf(view, opponent).place.position;
    const glm::vec2 mark(spot.x, spot.z);
    auto actor = std::ranges::find_if(actors_, [&](const Actor& each) { return each.view.Get() == &view; });
    if (actor == actors_.end()) actor = actors_.insert(actor, {&view, mark});
    actor->place += (mark - actor->place) * std::min(1.f, FrameTime() * kHurry);
    view.SetAside(actor->place - view.GetElbows().ground);
    view.LookAt(view.Position() + glm::vec3(IsHero(view) ? 1 : -1, 0, 0), true);
  });
}

// Nobody sees what happens meanwhile: all of them are shown anew.
void IdleBattleView::OnDisable() {
  if (fighters_) fighters_->Clear();
  round_ = -1;
}

void IdleBattleView::Serialize(Archive& ar) {
  ar("fighters", fighters_);
  ar("heroMark", heroMark_);
  ar("opponentMark", opponentMark_);
  ar("waitingMark", waitingMark_);
  ar("fallenMark", fallenMark_);
  ar.Optional("crystalEmitter", crystalEmitter_);
}

}  // namespace morvane::views
