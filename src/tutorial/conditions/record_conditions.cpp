#include "tutorial/conditions/record_conditions.h"

#include "foundation/time/clock.h"
#include "gamestate/database/transaction_db_manager.h"
#include "rules/dungeon/cheat_state.h"
#include "tutorial/local_save_state.h"

namespace morvane::tutorial {

static const LocalTutorialSaveState& Local() { return *LocalTutorialSaveState::Instance(); }

bool RecordCondition::Evaluate() {
  return tutorial && Eval(comp, CheatState::IsOn(&CheatState::allTutorialsDone) || IsRecorded());
}

bool TutorialIdCondition::IsRecorded() const {
  return TransactionDBManager::Instance()->Live().statistics.tutorial.ContainsId(tutorial->id);
}

bool LocalTutorialIdCondition::IsRecorded() const { return Local().GetEntry(tutorial->id); }

bool LocalRepeatableTutorialIdCondition::Evaluate() {
  if (!tutorial) return false;
  const LocalTutorialSaveState::Entry* entry = Local().GetEntry(tutorial->id);
  if (!entry) return true;
  const double minutes = (Clock::Instance()->UtcNow() - FromUnixtime(entry->time)).TotalMinutes();
  return minutes < 0 || minutes >= delayMinutes;  // a clock that was set back must not silence the guide for long
}

void RecordCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar.Main("tutorial", tutorial);
  ar("comp", comp);
}

void LocalRepeatableTutorialIdCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("tutorial", tutorial);
  ar("delayMinutes", delayMinutes);
}

void TutorialActiveCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("comp", comp);
}

}  // namespace morvane::tutorial
