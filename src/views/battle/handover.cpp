#include "views/battle/handover.h"

#include "views/common/return_records.h"

namespace morvane::views {

void BattleContextScreenFlowConfig::Serialize(Archive& ar) {
  ar("battleSelectionScreen", battleSelectionScreen);
  ar("battleHudScreen", battleHudScreen);
  ar("retryScreen", retryScreen);
  ar("timeoutScreen", timeoutScreen);
  ar.Optional("cannotRetryScreen", cannotRetryScreen);
}

void BattleContextScreenConfigs::Serialize(Archive& ar) {
  ar("dungeonBattles", dungeonBattles);
  ar("labyrinthBattles", labyrinthBattles);
  ar("huntBattles", huntBattles);
}

void BattleDirectorConfig::Serialize(Archive& ar) {
  ar("waveBattleDuration", waveBattleDuration);
  ar("bossBattleDuration", bossBattleDuration);
}

bool StoreVictory(const PreparedBattle& battle) {
  if (!battle.OnWon()) return false;
  const auto wayBack = ContextConfigStore::Instance()->GetConfig<DungeonReturnConfig>();
  if (wayBack) wayBack->unlockedNewArea = battle.dungeonReward.hasKey;
  return true;
}

}  // namespace morvane::views
