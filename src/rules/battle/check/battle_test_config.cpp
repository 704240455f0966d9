#include "rules/battle/check/battle_test_config.h"

#include <limits>

#include "foundation/content/problems.h"

namespace morvane::rules {

void BattleTestConfig::Spawn::Serialize(Archive& ar) {
  ar("x", x);
  ar("y", y);
}
void BattleTestConfig::Serialize(Archive& ar) {
  ar("team0Spawns", team0Spawns);
  ar("team1Spawns", team1Spawns);
  ar("seed", seed);
  ar("level", level);
  ar("team0", team0);
  ar("team1", team1);
  ar("team0BattleModifier", team0BattleModifier);
  ar.Optional("heroTables", heroTables);
}

void BattleTestConfig::Add(BattleSimulation& battle, const EncounterFormation& team, int32_t teamId,
                           const std::vector<Spawn>& spawns) const {
  for (size_t i = 0; i < team.size(); ++i) {
    const std::shared_ptr<BattleEntity> fighter = team[i].Completed(level).CreateBattleEntity(battle.Tables());
    fighter->teamId = teamId;
    fighter->position = {spawns.at(i).x, spawns.at(i).y};
    battle.AddEntity(fighter);
  }
}

std::unique_ptr<BattleSimulation> BattleTestConfig::CreateSimulation(const BattleTables& tables) const {
  auto battle = std::make_unique<BattleSimulation>(tables, seed);
  battle->isAutoBattle = true;
  for (const auto& modifier : team0BattleModifier) battle->AddModifier(*modifier);
  Add(*battle, team0, kPlayerTeam, team0Spawns);
  Add(*battle, team1, kEnemyTeam, team1Spawns);
  return battle;
}

// A battle without a winner is not lost.
void BattleTestConfig::Check(Problems& problems) const {
  if (!problems.Empty()) return;  // with broken parts nobody can fight
  if (team0.size() > team0Spawns.size()) return problems.Add("team0Spawns", "there are more fighters than places");
  if (team1.size() > team1Spawns.size()) return problems.Add("team1Spawns", "there are more fighters than places");
  const BattleTables tables = heroTables ? BattleTables(*heroTables) : BattleTables();
  const auto battle = CreateSimulation(tables);
  battle->OnPlay();
  battle->Notify(BattleStartedMessage{});
  battle->Simulate(120, std::numeric_limits<int32_t>::max());
  for (const BattleEntity& entity : battle->State().Entities()) {
    if (entity.teamId == kPlayerTeam && entity.IsAlive()) return;
  }
  problems.Add("Team 1 won!");
  for (const BattleEntity& entity : battle->State().Entities()) {
    if (entity.teamId == kEnemyTeam && entity.IsAlive())
      problems.Add(entity.config.displayName.LocalizedText() + " should not be alive!");
  }
}

}  // namespace morvane::rules
