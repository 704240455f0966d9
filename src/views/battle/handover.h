#pragma once
// What the battle scene is told by whoever starts a battle. It stays where it is until the next battle, so that a lost
// one can be tried again. See launcher.h for how a battle begins.
#include <string>
#include <vector>

#include "foundation/time/timing.h"
#include "rules/dungeon/progress/battles.h"
#include "rules/heroes/roster/hero_manager.h"
#include "ui/lifecycle.h"
#include "ui/screens/yes_no_message_box.h"

namespace morvane::engine {
class PlaceMark;
}

namespace morvane::views {

class BattleHudScreen;
class BattleSelectionScreen;

// The screens of one kind of battle.
struct BattleContextScreenFlowConfig final : Asset {
  TemplateRef<BattleSelectionScreen> battleSelectionScreen;
  TemplateRef<BattleHudScreen> battleHudScreen;
  TemplateRef<YesNoMessageBox> retryScreen;        // after a lost battle
  TemplateRef<YesNoMessageBox> timeoutScreen;      // after one that took too long
  TemplateRef<YesNoMessageBox> cannotRetryScreen;  // in the place of both, when the battle cannot be tried again
  void Serialize(Archive& ar) override;
};

struct BattleContextScreenConfigs final : Asset {
  AssetRef<BattleContextScreenFlowConfig> dungeonBattles;
  AssetRef<BattleContextScreenFlowConfig> labyrinthBattles;
  AssetRef<BattleContextScreenFlowConfig> huntBattles;
  void Serialize(Archive& ar) override;
};

struct BattleDirectorConfig final : Asset {
  MVTimeSpan waveBattleDuration;  // without any there is no limit
  MVTimeSpan bossBattleDuration;  // as soon as one wave holds a boss
  void Serialize(Archive& ar) override;
};

struct BattleContextConfig {
  AssetRef<BattleContextScreenFlowConfig> screenFlowConfig;
  TemplateRef<PlaceMark> sceneReference;  // where it is fought
  BattleRef battle;                       // against whom, and what is stored of it
  std::vector<HeroRef> availableHeroes;
  std::vector<std::string> formation;  // hero ids by slot; any other text marks an empty one
  SceneMapping returnScene = SceneMapping::Dungeon;
  bool tutorialBattle = false;
  bool sandboxModeEnabled = false;  // see scene/sandbox.h
  int32_t randomSeed = -1;          // -1 draws one
};

// Stores the victory. The way back leads to what it has opened.
[[nodiscard]] bool StoreVictory(const PreparedBattle& battle);

}  // namespace morvane::views
