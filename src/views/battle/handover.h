#pragma once
// What the battle scene is told by whoever starts a battle, and whom it tells how it ended. It stays where it is until
// the next battle, so that a lost one can be tried again. See launcher.h for how a battle begins.
#include <functional>
#include <optional>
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
namespace morvane::rules {
struct AbstractBattleModifierConfig;
}

namespace morvane::views {

class BattleHudScreen;
class BattleSelectionScreen;

// The screens of one kind of battle.
struct BattleContextScreenFlowConfig final : Asset {
  TemplateRef<BattleSelectionScreen> battleSelectionScreen;
  TemplateRef<BattleHudScreen> battleHudScreen;
  TemplateRef<YesNoMessageBox> retryScreen;    // after a lost battle
  TemplateRef<YesNoMessageBox> timeoutScreen;  // after one that took too long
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

// It outlives the scene that made it: its calls capture ids and values, never objects of a scene.
struct BattleContextConfig {
  AssetRef<BattleContextScreenFlowConfig> screenFlowConfig;
  TemplateRef<PlaceMark> sceneReference;  // where it is fought
  Waves waves;
  std::vector<HeroRef> availableHeroes;
  std::vector<std::string> formation;  // ids of heroes by slot; others than theirs mark an empty one

  // What is shown when it is won. To grant it is up to `battleWonAction`.
  std::shared_ptr<const RewardsContainer> rewardContainer;
  DungeonReward dungeonReward;

  // In a labyrinth heroes and enemies begin as the last battle left them. The dead stay out.
  std::function<std::vector<HeroStateData>()> heroStates;

  std::function<std::vector<const AbstractBattleModifierConfig*>()> modifierGetter;  // for the player's team
  std::function<void(const std::vector<std::string>&)> formationSelected;
  // Those that store something answer whether they could. A battle whose start is refused does not begin. How it ended
  // is offered again until it is stored, and only then is the player told.
  std::function<bool()> battleStartAction;
  std::function<bool(const std::vector<HeroStateData>&)> battleHealthResultAction;  // first, after a win or a loss
  std::function<bool()> battleWonAction;
  std::function<void()> battleLostAction;          // also when the player gives up, or time runs out
  std::function<bool()> canRetry;                  // when a battle has a price: whether it can be paid once more
  TemplateRef<YesNoMessageBox> cannotRetryScreen;  // says so when it cannot

  SceneMapping returnScene = SceneMapping::Dungeon;
  bool tutorialBattle = false;
  bool sandboxModeEnabled = false;  // see sandbox.h
  int32_t randomSeed = -1;          // -1 draws one
};

}  // namespace morvane::views
