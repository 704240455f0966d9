#include "tutorial/records.h"

#include "gamestate/database/transaction_db_manager.h"
#include "gamestate/transactions/progress.h"
#include "ui/guidance/ui_manager.h"

namespace morvane::tutorial {

void SetTutorialIdCmd::OnEnter(StateMachineContext&) {
  // When it is refused, the tutorial begins anew.
  if (tutorial) (void)TransactionDBManager::Instance()->ApplyTransaction(TutorialSetIdTransaction{tutorial->id});
}
void SetTutorialIdCmd::Serialize(Archive& ar) {
  if (ar.Version(1) == 1) ar.Main("tutorial", tutorial);
}

bool TutorialIdCondition::Evaluate() {
  return tutorial && Eval(comp, TransactionDBManager::Instance()->Live().statistics.tutorial.ContainsId(tutorial->id));
}
void TutorialIdCondition::Serialize(Archive& ar) {
  if (ar.Version(1) != 1) return;
  ar.Main("tutorial", tutorial);
  ar("comp", comp);
}

bool UIManagerCondition::Evaluate() { return Eval(comp, UIManager::Instance()->IsRegistered(interfaceId)); }
void UIManagerCondition::Serialize(Archive& ar) {
  if (ar.Version(1) != 1) return;
  ar("comp", comp);
  ar.Main("interfaceId", interfaceId);
}

}  // namespace morvane::tutorial
