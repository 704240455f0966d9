#pragma once
// The game in one object: everything that lives as long as the process.
//
//   Game game(clock, files, secrets, {});
//   game.engine.Run(clock);
//
// Clock, files and secrets outlive it, so that a play text can close the game and start it again.
#include "app/reporter.h"
#include "engine/engine.h"
#include "foundation/base/context_store.h"
#include "foundation/base/event_bus.h"
#include "foundation/base/one.h"
#include "foundation/base/random.h"
#include "foundation/content/asset_store.h"
#include "foundation/flow/script_classes.h"
#include "foundation/storage/files.h"
#include "foundation/storage/settings.h"
#include "foundation/text/language.h"
#include "foundation/text/text.h"
#include "foundation/time/clock.h"
#include "foundation/time/session.h"
#include "foundation/time/timer.h"
#include "gamestate/database/transaction_db_manager.h"
#include "rules/dungeon/cheat_state.h"
#include "rules/dungeon/game_rules.h"
#include "rules/modes/village/hunt/hunt_memory.h"
#include "rules/shop/videos/ad_scheduler.h"
#include "services/backend/backend.h"
#include "services/platform/desktop/desktop.h"
#include "services/platform/developer/savegame_reset.h"
#include "services/platform/games/third_party_accounts.h"
#include "services/platform/platform_services.h"
#include "services/store/house_store.h"
#include "services/store/premium_shop.h"
#include "tutorial/local_save_state.h"
#include "ui/user_interface.h"
#include "views/common/classes.h"
#include "views/settings/outside/desktop_views.h"

namespace morvane::app {

class Game : public One<Game> {
 public:
  struct Settings {
    glm::ivec2 size{540, 960};  // of the window
    bool isMaximised = false;
    bool offScreen = false;   // needs no display
    bool intro = false;       // it opens with one
    bool asNewcomer = false;  // off screen, consent is given and all tutorials are done, unless this is set
    Desktop::Settings desktop = {};
    Device device = {};  // what takes the place of the desktop's own
    std::string server;  // its address, in place of the authored one
    Network* network = &RealNetwork();
  };
  Game(const Clock& clock, Files& files, SecretStore& secrets, const Settings& settings);
  ~Game();

  // Where the start leads to.
  void OpenMainScene();
  // So that the support knows who writes. Nothing happens while the player has no account.
  void IntroduceUserToSupport();
  // Whether the main scene can be seen and touched.
  bool HasStarted() const;

  const Clock& clock;
  Files& files;
  SecretStore& secrets;
  const bool skipsIntroduction;  // no question and no tutorial, for pictures and tests
  bool playsIntro;               // until the first start-up has begun

  SavegameReset savegameReset{files};  // the last to go
  CheatState cheats;
  Random random;
  GlobalEventBus bus;
  ContextConfigStore contexts;
  Timer timer;
  LocaTextFillManager textFills;
  LocalSettingsManager settings;
  BattleSettingsManager battleSettings;
  HuntMemory huntMemory;
  IdleRewardManager idleReward;

  ScriptClasses scripts;
  AssetStore content;
  Engine engine;
  LanguageManager language;
  UserInterface ui;
  TransactionDBManager database;
  Backend backend;
  Desktop desktop;
  ThirdPartyAccountService accounts{backend};
  PlatformServices platform;
  HouseStore store{ui.lifecycle.Config().Find<StorePrices>(), files, clock};
  PremiumShopContext shop{store, database, backend.acknowledged, clock, random};
  AdScheduleManager adSchedules{files, clock};
  std::optional<GameRules> rules;  // from the boot on
  CommonViews views;
  DesktopViews desktopViews{desktop};
  LocalTutorialSaveState localTutorials{files};

 private:
  AssetStore& ReadContent();
  void Leave();
  void ComeBack();

  Reporter reporter_{backend.telemetry, ui, platform};
  Connection suspended_;
  Connection resumed_;
  Connection registered_;
  Connection everyFrame_;
};

}  // namespace morvane::app
