#include "tutorial/battle_commands.h"

#include <algorithm>

#include "engine/world.h"
#include "ui/back_button.h"
#include "ui/tutorial_ui_manager.h"
#include "views/battle/battle_context.h"

namespace morvane::tutorial {

// The player can neither press anything nor leave.
static void Block() {
  TutorialUIManager::Instance()->BlockButtons();
  BackButtonStack::Instance()->ignoreBackButtonOnScreen = true;
}
static void Unblock() {
  TutorialUIManager::Instance()->UnblockButtons();
  BackButtonStack::Instance()->ignoreBackButtonOnScreen = false;
}

void BattlePause::OnEnter(StateMachineContext&) {
  BattleContext* battle = BattleContext::Instance();
  if (battle) pause ? battle->Pause(false) : battle->Continue();
}

// ---- before the fight

void SelectHeroCommand::OnEnter(StateMachineContext&) {
  Block();
  TutorialUIManager::Instance()->HighlightUI(heroId);
  TutorialUIManager::Instance()->AllowButton(heroId);
}

void SelectHeroCommand::OnExit(StateMachineContext&) {
  TutorialUIManager::Instance()->UnhighlightUI(heroId);
  Unblock();
}

bool SelectHeroCommand::IsFinished() const {
  const BattleContext* battle = BattleContext::Instance();
  return battle && std::ranges::any_of(battle->Heroes().BattleEntities(),
                                       [this](const EntityRef& hero) { return hero->config.heroId == heroId; });
}

void ShowFormationTutorial::OnEnter(StateMachineContext&) {
  isDone_ = false;
  if (auto* guide = BattleFormationTutorialContext::Instance()) guide->Show();
  clicked_ = UIManager::Instance()->ButtonClicked.Connect(
      [this](const std::string& id) { isDone_ |= id == "FormationDragDrop"; });
  Block();
}

void ShowFormationTutorial::OnExit(StateMachineContext&) {
  if (auto* guide = BattleFormationTutorialContext::Instance()) guide->Hide();
  Unblock();
  clicked_ = {};
}

// ---- in the fight

void WaitForAbility::OnEnter(StateMachineContext&) {
  Block();
  isReady_ = false;
  timer_ = 0;
}

void WaitForAbility::Update(StateMachineContext&) {
  BattleContext* battle = BattleContext::Instance();
  const BattleSimulation* simulation = battle ? battle->Director().Simulation() : nullptr;
  if (!simulation) return;
  if (!isReady_) {
    const double now = simulation->State().Time();
    for (const BattleEntity& hero : simulation->State().Entities()) {
      if (hero.teamId != kPlayerTeam || hero.ActionPoints() < hero.RequiredActionPoints()) continue;
      const double next = hero.NextStep(now);
      timer_ = (next == kNever ? 0 : next - now) + 0.125;
      isReady_ = true;
      break;
    }
  }
  if (isReady_) timer_ -= battle->GetWorld().time.frame;
}

void WaitForAbility::OnExit(StateMachineContext&) { Unblock(); }

// ---- records

void BattlePause::Serialize(Archive& ar) {
  if (ScriptVersion(ar, 1, "BattlePause") > 0) ar.Main("pause", pause);
}
void SelectHeroCommand::Serialize(Archive& ar) {
  if (ScriptVersion(ar, 1, "SelectHeroCommand") > 0) ar.Main("heroId", heroId);
}
void ShowFormationTutorial::Serialize(Archive& ar) { ScriptVersion(ar, 1, "ShowFormationTutorial"); }
void WaitForAbility::Serialize(Archive& ar) { ScriptVersion(ar, 1, "WaitForAbility"); }

}  // namespace morvane::tutorial
