#include "app/game.h"

#include <ctime>

#include "app/boot_context.h"
#include "app/classes.h"
#include "app/notification_plan.h"
#include "engine/platform.h"
#include "foundation/base/log.h"
#include "rules/dungeon/active_delvehold.h"
#include "services/backend/socket/address.h"
#include "ui/screens/loading_screen.h"
#include "views/dungeon/openers.h"
#include "views/heroes/openers.h"
#include "views/modes/labyrinth/openers.h"
#include "views/modes/village/openers.h"
#include "views/settings/openers.h"
#include "views/shop/openers.h"

namespace morvane::app {

static const Logger kContentLog("Content");

static std::string ServerOf(const Game::Settings& how, const AssetStore& content) {
  const ConnectionConfig* authored = content.Find<ConnectionConfig>("connection");
  const bool isForPlayer = !how.offScreen;  // tests and pictures register nobody
  return how.server.empty() && authored && isForPlayer ? authored->webSocketURL : how.server;
}

Game::Game(const Clock& theClock, Files& theFiles, SecretStore& theSecrets, const Settings& how)
    : clock(theClock),
      files(theFiles),
      secrets(theSecrets),
      skipsIntroduction(how.offScreen && !how.asNewcomer),
      playsIntro(how.intro),
      timer(clock),
      settings(files),
      battleSettings(files),
      huntMemory(files),
      idleReward(clock),
      engine({.title = "Morvane", .size = how.size, .isMaximised = how.isMaximised, .offScreen = how.offScreen},
             content),
      language(files, ReadContent(), SystemLanguage()),
      ui(engine, content, files, clock),
      database(files, secrets, engine.world.routines, !ServerOf(how, content).empty()),
      backend(database, secrets, files, clock,
              {ServerOf(how, content), how.network, content.Find<ServerConfigData>("remote_values"), PlatformName()}),
      desktop(
          timer, clock,
          {how.desktop.account, how.offScreen ? nullptr : WindowEvents::AskToShowWindow, how.desktop.takesExamples}),
      platform(desktop.Complete(how.device), content, files, clock, timer, random, bus) {
  if (skipsIntroduction) platform.consent.AssumeAll();
  cheats.allTutorialsDone = skipsIntroduction;
  suspended_ = ui.lifecycle.Suspended.Connect([this] { Leave(); });
  resumed_ = ui.lifecycle.Resumed.Connect([this] { ComeBack(); });
  registered_ = backend.account.Registered.Connect([this] { IntroduceUserToSupport(); });
  everyFrame_ = timer.EveryFrame.Connect([this] {
    backend.Step(engine.world.time.realFrame);
    store.Update();
    shop.Update();
    if (rules) rules->Update(engine.world.time.frame);
  });
  AddHeroLinks(views.links);
  AddDungeonLinks(views.links);
  AddVillage(views, textFills);
  AddLabyrinth(views, textFills);
  AddShopLinks(views.links);
  AddSettingsLinks(views.links);
  backend.logs.Initialize();
  ui.lifecycle.SwitchState(SceneMapping::Boot);
  engine.world.EndFrame();  // the first frame shows it already
}

// The scene goes first: its last hooks still need the rest.
Game::~Game() {
  engine.world.ReplaceScenes("end", nullptr);
  engine.world.EndFrame();
}

// What is broken is left out, and the game starts without it.
AssetStore& Game::ReadContent() {
  content.problems.listener = [](const std::string& mistake) { kContentLog.Error(mistake); };
  AddAllClasses(content, engine.templates, scripts);
  content.AddFolder("content");
  content.Read();
  return content;
}

// The player may never come back, so everything is stored: also when the window is closed.
void Game::Leave() {
  if (ActiveDelvehold* here = ActiveDelvehold::Instance()) here->ForceSave();
  database.Save();
  language.SaveWhatWaits();
  settings.SaveWhatWaits();
  battleSettings.SaveWhatWaits();
  platform.consent.SaveWhatWaits();
  backend.sync.SendWhatWaits();
  if (rules && database.IsReady() && database.LatestLiveTransaction() > 0) {
    platform.notifications.ScheduleNotifications(PlanNotifications(*rules));
  }
}

void Game::ComeBack() {
  tzset();  // the player may have travelled
  platform.OnResume(idleReward.IsIdleRewardBlocked());
  backend.notSynced.Check();
}

void Game::IntroduceUserToSupport() {
  if (backend.user.HasCredentials()) platform.support.Login(backend.user.UserId(), backend.user.UserHandle());
}

void Game::OpenMainScene() {
  LoadingScreenContext::TriggerLoading([this] { ui.lifecycle.SwitchState(SceneMapping::Dungeon); });
}

bool Game::HasStarted() const { return !BootContext::Instance() && !LoadingScreenContext::BlocksInput(); }

}  // namespace morvane::app
