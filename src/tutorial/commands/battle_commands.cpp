#include "tutorial/commands/battle_commands.h"

#include <algorithm>

#include "ui/guidance/ui_manager.h"
#include "views/battle/battle_context.h"

namespace morvane::tutorial {

void BattlePause::OnEnter(StateMachineContext&) {
  BattleContext* battle = BattleContext::Instance();
  if (battle) pause ? battle->Pause(false) : battle->Continue();
}

// ---- before the fight

static bool IsChoosing(const BattleContext& battle) { return battle.State() == BattleContext::BattleState::Prepare; }

static bool CanBeChosen(const BattleContext& battle, const std::string& heroId) {
  const std::vector<HeroStateData> states = battle.HeroStates();
  return IsChoosing(battle) && std::ssize(battle.Heroes().BattleEntities()) < battle.Heroes().SlotCount() &&
         std::ranges::any_of(battle.ContextConfig().availableHeroes,
                             [&](const HeroRef& hero) { return hero->heroId == heroId && !IsDead(states, hero->id); });
}

// Also when nobody can select him: the player must never be caught in a lesson.
bool SelectHeroCommand::IsFinished() const {
  const BattleContext* battle = BattleContext::Instance();
  if (!battle) return false;
  const auto isHe = [this](const EntityRef& hero) { return hero->config.heroId == heroId; };
  return std::ranges::any_of(battle->Heroes().BattleEntities(), isHe) || !CanBeChosen(*battle, heroId);
}

void ShowFormationTutorial::OnEnter(StateMachineContext&) {
  isDone_ = false;
  if (auto* guide = BattleFormationTutorialContext::Instance()) guide->Show();
  clicked_ = UIManager::Instance()->ButtonClicked.Connect(
      [this](const std::string& id) { isDone_ |= id == "FormationDragDrop"; });
  BlockAllBut({});
}

// Also when there are no two who could change places.
bool ShowFormationTutorial::IsFinished() const {
  const BattleContext* battle = BattleContext::Instance();
  if (!battle) return isDone_;
  const auto canMove = [](const EntityRef& hero) {
    return hero->formationIdx != BattleFormationTutorialContext::kStays;
  };
  return isDone_ || !IsChoosing(*battle) || std::ranges::count_if(battle->Heroes().BattleEntities(), canMove) < 2;
}

void ShowFormationTutorial::OnExit(StateMachineContext&) {
  if (auto* guide = BattleFormationTutorialContext::Instance()) guide->Hide();
  Unblock();
  clicked_ = {};
}

// ---- in the fight

void WaitForAbility::OnEnter(StateMachineContext&) {
  BlockAllBut({});
  until_ = kNever;
}

// Until just before the first hero who is ready acts: then his energy bar is still full.
void WaitForAbility::Update(StateMachineContext&) {
  constexpr double kBefore = 0.125;  // seconds
  BattleContext* battle = BattleContext::Instance();
  const BattleSimulation* simulation = battle ? battle->Director().Simulation() : nullptr;
  if (!simulation || until_ != kNever) return;
  const double now = simulation->State().Time();
  for (const BattleEntity& hero : simulation->State().Entities()) {
    if (hero.teamId != kPlayerTeam || hero.ActionPoints() < hero.RequiredActionPoints()) continue;
    const double next = hero.NextStep(now);
    until_ = next == kNever ? now : next - kBefore;
    return;
  }
}

// Also when the battle is over before anybody is ready.
bool WaitForAbility::IsFinished() const {
  BattleContext* battle = BattleContext::Instance();
  const BattleSimulation* simulation = battle ? battle->Director().Simulation() : nullptr;
  if (!simulation) return false;
  if (battle->Director().Time() >= until_ || battle->State() == BattleContext::BattleState::Finished) return true;
  for (const BattleEntity& hero : simulation->State().Entities()) {
    if (hero.teamId == kPlayerTeam && hero.IsAlive()) return false;
  }
  return true;
}

void WaitForAbility::OnExit(StateMachineContext&) { Unblock(); }

// ---- records

void BattlePause::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1, "BattlePause")) ar.Main("pause", pause);
}
void SelectHeroCommand::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1, "SelectHeroCommand")) ar.Main("heroId", heroId);
}
void ShowFormationTutorial::Serialize(Archive& ar) { StoredVersion(ar, 1, "ShowFormationTutorial"); }
void WaitForAbility::Serialize(Archive& ar) { StoredVersion(ar, 1, "WaitForAbility"); }

}  // namespace morvane::tutorial
