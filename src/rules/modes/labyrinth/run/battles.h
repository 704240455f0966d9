#pragma once
// The battles of a run. Wounds stay on both sides: a lost battle is fought again with the damage done.
//
//   if (const auto battle = PrepareBattle(run, node); battle && run.Select(node)) {
//     ...                                     // the battle scene fights it
//     if (battle->OnHealthResult(states) && battle->OnWon()) ...
#include "rules/dungeon/progress/battles.h"
#include "rules/modes/labyrinth/run/labyrinth_run.h"

namespace morvane::rules {

// Who waits at a node: rolled and stored when somebody first looks. Empty when there is nobody, or the database
// refuses.
std::vector<BattleEnemyWave> GetOrRollWaves(const LabyrinthRun& run, const FloorNode& node,
                                            const std::function<std::vector<BattleEnemyWave>()>& roll);

// Its `waves` are all of them, also those that an earlier attempt has beaten.
struct LabyrinthBattle final : PreparedBattle {
  LabyrinthBattle(const LabyrinthRun& theRun, const FloorNode& node) : run(theRun), nodeId(node.id) {}

  LabyrinthRun run;
  std::string nodeId;

  Waves RemainingWaves() const;

  std::optional<std::vector<HeroStateData>> HeroStates() const override { return run.Stored().heroStateInfo; }
  std::vector<const AbstractBattleModifierConfig*> Modifiers() const override;  // of the run's artifacts
  bool CanRetry() const override;                                               // while a hero stands
  void OnFormationSelected(const std::vector<std::string>& formation) const override;
  bool OnStart() const override;
  bool OnHealthResult(const std::vector<HeroStateData>& states) const override;
  bool OnWon() const override;
  void OnLost() const override { Track(nodeId + "/lost"); }

 private:
  void Track(const std::string& what, float value = 1) const;
};

// Null when the node has no enemies.
std::shared_ptr<const LabyrinthBattle> PrepareBattle(const LabyrinthRun& run, const FloorNode& node);

// For the content check: there is somebody for each kind of battle, and somebody to recruit.
void CheckLabyrinthEnemies(const MainConfig& config, Problems& problems);

}  // namespace morvane::rules
