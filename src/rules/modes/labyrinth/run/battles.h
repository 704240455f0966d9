#pragma once
// The battles of a run. Wounds stay on both sides: a lost battle is fought again with the damage done.
//
//   if (const auto battle = PrepareBattle(run, node); battle && run.Select(node)) {
//     ...                                     // the battle scene fights it
//     if (battle->OnHealthResult(states) && battle->OnWon()) ...
#include <optional>

#include "rules/modes/labyrinth/run/labyrinth_run.h"

namespace morvane::rules {

// Who waits at a node: rolled and stored when somebody first looks. Empty when there is nobody, or the database
// refuses.
std::vector<BattleEnemyWave> GetOrRollWaves(const LabyrinthRun& run, const FloorNode& node,
                                            const std::function<std::vector<BattleEnemyWave>()>& roll);

struct LabyrinthBattle {
  LabyrinthRun run;
  std::string nodeId;
  Waves waves;  // all of them, also those that an earlier attempt has beaten
  RewardsContainer rewards;

  Waves RemainingWaves() const;
  std::vector<const AbstractBattleModifierConfig*> Modifiers() const;  // of the run's artifacts

  // Those with an answer store something, and say whether they could.
  [[nodiscard]] bool OnFormationSelected(const std::vector<std::string>& formation) const;
  void OnStart() const { Track(nodeId + "/start"); }
  [[nodiscard]] bool OnHealthResult(const std::vector<HeroStateData>& states) const;
  [[nodiscard]] bool OnWon() const;
  void OnLost() const { Track(nodeId + "/lost"); }

 private:
  void Track(const std::string& what, float value = 1) const;
};

// None when the node has no enemies.
std::optional<LabyrinthBattle> PrepareBattle(const LabyrinthRun& run, const FloorNode& node);

// For the content check: there is somebody for each kind of battle, and somebody to recruit.
void CheckLabyrinthEnemies(const MainConfig& config, Problems& problems);

}  // namespace morvane::rules
