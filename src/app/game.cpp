#include "app/game.h"

#include "app/boot_context.h"
#include "app/classes.h"
#include "app/notification_plan.h"
#include "app/showcase.h"
#include "engine/platform.h"
#include "foundation/base/log.h"
#include "rules/dungeon/active_delvehold.h"
#include "services/platform/notifications.h"
#include "services/platform/support_desk.h"
#include "ui/screens/loading_screen.h"
#include "views/dungeon/classes.h"
#include "views/heroes/classes.h"
#include "views/settings/classes.h"

namespace morvane::app {

static const Logger kContentLog("Content");

Game::Game(const Clock& theClock, Files& theFiles, SecretStore& secrets, const Settings& how)
    : clock(theClock),
      files(theFiles),
      playsIntro(how.intro),
      timer(clock),
      settings(files),
      battleSettings(files),
      idleReward(clock),
      engine({.title = "Morvane", .size = how.size, .offScreen = how.offScreen}, content),
      language(files, ReadContent(), SystemLanguage()),
      ui(engine, content, files, clock),
      database(files, secrets, engine.world.routines),
      shown_(how.show) {
  if (!shown_.empty() && !content.FindTemplate(shown_))
    throw std::runtime_error("There is no template " + shown_ + ".");
  localTutorials.allCountAsDone = how.offScreen;
  suspended_ = ui.lifecycle.Suspended.Connect([this] { Leave(); });
  resumed_ = ui.lifecycle.Resumed.Connect([this] { ComeBack(); });
  everyFrame_ = timer.EveryFrame.Connect([this] {
    if (rules) rules->dungeons.Update(engine.world.time.frame);
  });
  AddHeroLinks(views.links);
  AddDungeonLinks(views.links);
  AddSettingsLinks(views.links);
  ui.lifecycle.SwitchState(SceneMapping::Boot);
  engine.world.EndFrame();  // so that it stands in the first one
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
  NotificationManager* const notices = NotificationManager::Instance();
  if (notices && rules && database.LatestLiveTransaction() > 0) {
    notices->ScheduleNotifications(PlanNotifications(rules->dungeons));
  }
}

void Game::ComeBack() {
  if (NotificationManager* notices = NotificationManager::Instance()) notices->CancelAllNotifications();
  if (SupportDesk* desk = SupportDesk::Instance()) desk->RequestUnreadMessageCount();
}

void Game::OpenMainScene() {
  LoadingScreenContext::TriggerLoading([this] {
    if (shown_.empty()) return ui.lifecycle.SwitchState(SceneMapping::Dungeon);
    Show(*content.FindTemplate(shown_), engine, content);
  });
}

bool Game::HasStarted() const { return !BootContext::Instance() && !LoadingScreenContext::BlocksInput(); }

}  // namespace morvane::app
