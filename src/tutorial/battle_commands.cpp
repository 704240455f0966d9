#include "tutorial/battle_commands.h"

#include <algorithm>

#include "engine/scene/world.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/widget.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/screens/back_button.h"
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

// Null when the list is too long to show him.
static const UiElement* FindCard(const std::string& heroId) {
  const std::vector<UiElement*> cards = UIManager::Instance()->GetUIObjects(heroId);
  const auto shown = std::ranges::find_if(cards, &UiElement::IsShown);
  return shown == cards.end() ? nullptr : *shown;
}

void SelectHeroCommand::OnEnter(StateMachineContext&) {
  Block();
  TutorialUIManager::Instance()->HighlightUI(heroId);
  TutorialUIManager::Instance()->AllowButton(heroId);
}

// His card may lie below the last one that is seen.
void SelectHeroCommand::Update(StateMachineContext&) {
  const UiElement* const card = FindCard(heroId);
  const Widget* const part = card ? card->Object().Get<Widget>() : nullptr;
  ScrollView* const list = card ? card->Object().GetAbove<ScrollView>() : nullptr;
  if (part && list) list->Center(*part, true);
}

void SelectHeroCommand::OnExit(StateMachineContext&) {
  TutorialUIManager::Instance()->UnhighlightUI(heroId);
  Unblock();
}

// Also when nobody can select him: the player must never be caught here.
bool SelectHeroCommand::IsFinished() const {
  const BattleContext* battle = BattleContext::Instance();
  if (!battle) return false;
  const std::vector<EntityRef> team = battle->Heroes().BattleEntities();
  return std::ssize(team) == battle->Heroes().SlotCount() || !FindCard(heroId) ||
         std::ranges::any_of(team, [this](const EntityRef& hero) { return hero->config.heroId == heroId; });
}

void ShowFormationTutorial::OnEnter(StateMachineContext&) {
  isDone_ = false;
  if (auto* guide = BattleFormationTutorialContext::Instance()) guide->Show();
  clicked_ = UIManager::Instance()->ButtonClicked.Connect(
      [this](const std::string& id) { isDone_ |= id == "FormationDragDrop"; });
  Block();
}

// Nor here, with less than two who can change places.
bool ShowFormationTutorial::IsFinished() const {
  const BattleContext* battle = BattleContext::Instance();
  return isDone_ || (battle && std::ranges::count_if(battle->Heroes().BattleEntities(), [](const EntityRef& hero) {
                                 return hero->formationIdx != BattleFormationTutorialContext::kStays;
                               }) < 2);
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
