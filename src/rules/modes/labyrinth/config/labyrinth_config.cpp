#include "rules/modes/labyrinth/config/labyrinth_config.h"

#include <algorithm>

#include "foundation/content/problems.h"
#include "rules/modes/local_day.h"

namespace morvane::rules {

// ---- one labyrinth

bool LabyrinthInstanceConfig::CanBeContinued(const GameDatabase& db, DateTime utcNow) const {
  const LabyrinthInstance& run = db.labyrinth.GetLabyrinth(id);
  return run.hasStarted && run.StartDate() + labyrinthDuration.Timespan() > utcNow;
}

TimeSpan LabyrinthInstanceConfig::GetRemainingTimeSpan(const GameDatabase& db, DateTime utcNow) const {
  const LabyrinthInstance& run = db.labyrinth.GetLabyrinth(id);
  const DateTime end = run.StartDate() + labyrinthDuration.Timespan();
  if (run.hasStarted && end >= utcNow) return end - utcNow;
  return StartOfNewRun(utcNow) + labyrinthDuration.Timespan() - utcNow;
}

// The day on which the clocks go back has 25 hours.
DateTime LabyrinthInstanceConfig::StartOfNewRun(DateTime utcNow) const {
  const DateTime midnight = StartOfLocalDay(utcNow);
  return midnight + labyrinthDuration.Timespan() > utcNow ? midnight : utcNow;
}

void LabyrinthInstanceConfig::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar("labyrinthDuration", labyrinthDuration);
}

void LabyrinthInstanceConfig::Check(Problems& problems) const {
  if (labyrinthDuration.Timespan() < TimeSpan::FromDays(1)) {
    problems.Add("labyrinthDuration", "a run counts from midnight, so it needs a day at least");
  }
}

// ---- all of them

bool LabyrinthConfig::IsUnlocked(const GameDatabase& db) const {
  return unlock.IsReached(db) || db.labyrinth.AnyStarted();
}

std::string LabyrinthConfig::GetDungeonUnlockNumberLoca(const MainConfig& config) const {
  return std::to_string(unlock.DungeonNumber(config));
}

std::string LabyrinthConfig::LockedLocaText(const MainConfig& config) const {
  return lockedLocaText.Filled({GetDungeonUnlockNumberLoca(config)});
}

const LabyrinthInstanceConfig* LabyrinthConfig::GetConfig(std::string_view instanceId) const {
  const auto found = std::ranges::find_if(labyrinthInstances, [&](const auto& each) { return each->id == instanceId; });
  return found == labyrinthInstances.end() ? nullptr : found->Get();
}

void LabyrinthConfig::Serialize(Archive& ar) {
  unlock.Serialize(ar);
  ar("lockedLocaText", lockedLocaText);
  ar("labyrinthInstances", labyrinthInstances);
}

}  // namespace morvane::rules
