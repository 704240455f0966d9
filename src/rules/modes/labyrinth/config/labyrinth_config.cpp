#include "rules/modes/labyrinth/config/labyrinth_config.h"

#include <algorithm>

#include "foundation/content/problems.h"
#include "rules/modes/local_day.h"

namespace morvane::rules {

// ---- one labyrinth

bool LabyrinthInstanceConfig::IsFinished(const LabyrinthInstance& run) const {
  return std::ranges::any_of(labyrinthFloors, [&run](const auto& floor) {
    const FloorNode* node = floor->GetNode(run.floor.CurrentNodeId());
    return node && node->nodeType == LabyrinthNodeType::FloorEnd;
  });
}

// All have fallen, and there is nothing at hand that brings them back.
static bool IsLost(const LabyrinthInstance& run, const Inventory& inventory) {
  const auto hasFallen = [&run](const HeroData& hero) { return IsDead(run.heroStateInfo, hero.id); };
  return !run.heroStateInfo.empty() && inventory.currencies.GetItem(InventoryItemType::PhoenixAsh) <= 0 &&
         std::ranges::all_of(inventory.heroes.heroes, hasFallen) &&
         std::ranges::all_of(run.inventory.heroes.heroes, hasFallen);
}

// A run that a wrong clock has dated far ahead has all the time it needs. Once it is finished or lost, it is over.
DateTime LabyrinthInstanceConfig::EndOfRun(const GameDatabase& db, DateTime utcNow) const {
  const LabyrinthInstance& run = db.labyrinth.GetLabyrinth(id);
  const bool isAhead = NotFarAhead(run.StartDate(), utcNow) != run.StartDate();
  if (!run.hasStarted || (isAhead && (IsFinished(run) || IsLost(run, db.inventory)))) return DateTime();
  return (isAhead ? StartOfNewRun(utcNow) : run.StartDate()) + labyrinthDuration.Timespan();
}

bool LabyrinthInstanceConfig::CanBeContinued(const GameDatabase& db, DateTime utcNow) const {
  return EndOfRun(db, utcNow) > utcNow;
}

TimeSpan LabyrinthInstanceConfig::GetRemainingTimeSpan(const GameDatabase& db, DateTime utcNow) const {
  const DateTime end = EndOfRun(db, utcNow);
  return (end >= utcNow ? end : StartOfNewRun(utcNow) + labyrinthDuration.Timespan()) - utcNow;
}

// When the clocks go back, the day has 25 hours: in the last one a run of a day would be over at once.
DateTime LabyrinthInstanceConfig::StartOfNewRun(DateTime utcNow) const {
  const DateTime midnight = StartOfLocalDay(utcNow);
  return midnight + labyrinthDuration.Timespan() > utcNow ? midnight : utcNow;
}

void LabyrinthInstanceConfig::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar("labyrinthDuration", labyrinthDuration);
  ar("labyrinthFloors", labyrinthFloors);
}

void LabyrinthInstanceConfig::Check(Problems& problems) const {
  if (labyrinthDuration.Timespan() < TimeSpan::FromDays(1)) {
    problems.Add("labyrinthDuration", "a run counts from midnight, so it needs a day at least");
  }
  if (labyrinthFloors.empty()) problems.Add("labyrinthFloors", "a labyrinth needs a floor");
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

const LabyrinthAbstractNodeConfig* LabyrinthConfig::GetNodeConfig(LabyrinthNodeType type) const {
  const auto found = std::ranges::find_if(nodeConfigs, [type](const auto& kind) { return kind->type == type; });
  return found == nodeConfigs.end() ? nullptr : found->Get();
}

// ---- content

void LabyrinthConfig::Serialize(Archive& ar) {
  unlock.Serialize(ar);
  ar("lockedLocaText", lockedLocaText);
  ar("labyrinthInstances", labyrinthInstances);
  ar("battleConfig", battleConfig);
  ar("artifactConfig", artifactConfig);
  ar("nodeConfigs", nodeConfigs);
}

void LabyrinthConfig::Check(Problems& problems) const {
  for (const auto& labyrinth : labyrinthInstances) {
    if (GetConfig(labyrinth->id) != labyrinth.Get()) problems.Add("labyrinthInstances", "two are " + labyrinth->id);
    for (const auto& floor : labyrinth->labyrinthFloors) {
      for (const FloorNode& node : floor->nodes) CheckKindOf(node, problems);
    }
  }
}

void LabyrinthConfig::CheckKindOf(const FloorNode& node, Problems& problems) const {
  const auto report = [&](const char* what) { problems.Add("nodeConfigs", std::string(NameOf(node.nodeType)) + what); };
  const LabyrinthAbstractNodeConfig* kind = GetNodeConfig(node.nodeType);
  if (!kind) return report(" stands on a floor, but is of no kind");
  const auto* battle = dynamic_cast<const LabyrinthBattleNodeConfig*>(kind);
  if (battle && battle->enemies == LabyrinthEnemies::Nobody) report(" has no enemies, so it cannot be a battle");
  const bool opensChest = battle && battle->afterVictory == LabyrinthStep::FloorReward;
  if (opensChest != (node.nodeType == LabyrinthNodeType::BattleBoss)) report(": the chest opens after the boss");
  const bool isChest = dynamic_cast<const LabyrinthEndNodeConfig*>(kind);
  if (isChest != (node.nodeType == LabyrinthNodeType::FloorEnd)) report(": the end of a floor is its chest");
}

}  // namespace morvane::rules
