#include "app/game.h"

#include "app/classes.h"
#include "app/showcase.h"
#include "engine/platform.h"
#include "foundation/log.h"

namespace morvane::app {

static const Logger kContentLog("Content");

Game::Game(const Clock& theClock, Files& theFiles, SecretStore& secrets, const Settings& how)
    : clock(theClock),
      files(theFiles),
      timer(clock),
      settings(files),
      battleSettings(files),
      idleReward(clock),
      engine({.title = "Morvane", .offScreen = how.offScreen}, content),
      language(files, ReadContent(), SystemLanguage()),
      database(files, secrets, engine.world.routines),
      shown_(how.show) {
  Logger::SetMaxLogSeverity(LogSeverity::Info);
  paused_ = engine.Paused.Connect([this](bool isPaused) {
    if (isPaused) Leave();
  });
  engine.scenes.Load("boot");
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
void Game::Leave() { database.Save(); }

void Game::OpenMainScene() {
  hasStarted_ = true;
  if (!shown_.empty()) Show(engine, content, shown_);
}

}  // namespace morvane::app
