#include "tutorial/commands/flow_commands.h"

#include "rules/dungeon/active_delvehold.h"

namespace morvane::tutorial {

void WaitForSubTutorial::OnEnter(StateMachineContext&) {
  if (tutorial && tutorial->conditions.Evaluate()) script_.emplace(tutorial->commands.GetCommandList());
}

void WaitForSubTutorial::Update(StateMachineContext&) {
  if (!script_) return;
  script_->Update();
  if (script_->IsFinished()) script_.reset();
}

void WaitForSubTutorial::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1, "WaitForSubTutorial")) ar.Main("tutorial", tutorial);
}

bool WaitForDungeonLoaded::IsFinished() const {
  return ActiveDelvehold::Instance() && ActiveDelvehold::Instance()->Live();
}

}  // namespace morvane::tutorial
