#include "views/battle/handover.h"

namespace morvane::views {

void BattleContextScreenFlowConfig::Serialize(Archive& ar) {
  ar("battleSelectionScreen", battleSelectionScreen);
  ar("battleHudScreen", battleHudScreen);
  ar("retryScreen", retryScreen);
  ar("timeoutScreen", timeoutScreen);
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

}  // namespace morvane::views
