#pragma once
// The game in one object: everything that lives as long as the process.
//
//   Game game(clock, files, secrets, {});
//   game.engine.Run();
//
// Clock, files and secrets outlive it, so that a play text can close the game and start it again.
#include "app/game_rules.h"
#include "engine/engine.h"
#include "foundation/asset_store.h"
#include "foundation/clock.h"
#include "foundation/context_store.h"
#include "foundation/event_bus.h"
#include "foundation/files.h"
#include "foundation/language.h"
#include "foundation/one.h"
#include "foundation/random.h"
#include "foundation/script_classes.h"
#include "foundation/session.h"
#include "foundation/settings.h"
#include "foundation/text.h"
#include "foundation/timer.h"
#include "gamestate/transaction_db_manager.h"
#include "ui/user_interface.h"
#include "views/common/common_views.h"

namespace morvane::app {

class Game : public One<Game> {
 public:
  struct Settings {
    glm::ivec2 size{540, 960};  // of the window
    bool offScreen = false;     // needs no display
    std::string show;           // a template to look at, in place of the game
  };
  Game(const Clock& clock, Files& files, SecretStore& secrets, const Settings& settings);
  ~Game();

  // Where the start leads to.
  void OpenMainScene();
  // It can be seen and touched.
  bool HasStarted() const;

  const Clock& clock;
  Files& files;

  Random random;
  GlobalEventBus bus;
  ContextConfigStore contexts;
  Timer timer;
  LocaTextFillManager textFills;
  LocalSettingsManager settings;
  BattleSettingsManager battleSettings;
  IdleRewardManager idleReward;

  ScriptClasses scripts;
  AssetStore content;
  Engine engine;
  LanguageManager language;
  UserInterface ui;
  TransactionDBManager database;
  std::optional<GameRules> rules;  // from the boot on
  CommonViews views;

 private:
  AssetStore& ReadContent();
  void Leave();
  void ComeBack();

  const std::string shown_;
  Connection suspended_;
  Connection resumed_;
  Connection everyFrame_;
};

}  // namespace morvane::app
