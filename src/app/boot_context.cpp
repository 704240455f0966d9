#include "app/boot_context.h"

#include "app/game.h"
#include "app/migrations.h"
#include "engine/platform.h"
#include "foundation/archive.h"
#include "foundation/build_info.h"
#include "foundation/log.h"
#include "gamestate/transactions/progress.h"

namespace morvane::app {

static const Logger kLog("BootContext");

const BootContext::Step BootContext::kSteps[] = {
    &BootContext::ApplySettings,
    &BootContext::OpenDatabase,
    &BootContext::ChooseConfig,
    &BootContext::BeginNewGame,
    &BootContext::RunMigrations,
    &BootContext::StartGame,
};

void BootContext::Start() {
  versionText_->SetText(GetVersionWithBuildHashText());
  Run(Boot());
}

Routine BootContext::Boot() {
  for (const Step step : kSteps) {
    co_await NextFrame();
    co_await (this->*step)();
  }
}

Routine BootContext::ApplySettings() {
  Game& game = *Game::Instance();
  game.ui.performance.SetGraphicsLevel(game.settings.GetGraphicsLevel());
  game.ui.performance.SetFrameRate(game.settings.GetFrameRateLevel());
  game.ui.audio.LoadAudioSettings();
  co_return;
}

Routine BootContext::OpenDatabase() {
  TransactionDBManager& database = Game::Instance()->database;
  using State = TransactionDBManager::State;
  if (database.CurrentState() == State::Unknown) co_await database.Initialize();
  if (database.CurrentState() == State::Server_Recovery) co_await database.Initialize();
  // Then there is nothing that could be played without harm. The reason is in the log.
  co_await Until([&] { return database.IsReady(); });
}

Routine BootContext::ChooseConfig() {
  Game& game = *Game::Instance();
  game.ui.lifecycle.ResetConfig();
  game.rules.reset();
  game.rules.emplace(game.ui.lifecycle.Config(), game.database, game.clock, game.random);
  co_return;
}

Routine BootContext::BeginNewGame() {
  Game& game = *Game::Instance();
  if (game.database.LatestLiveTransaction() > 0) co_return;
  std::string id = game.random.Guid();
  std::erase(id, '-');
  InitGameTransaction begin;
  begin.installDate = ToUnixtime(game.clock.UtcNow());
  begin.installVersion = kGameVersion;
  begin.mvid = "MV_" + id;
  begin.platform = PlatformName();
  if (const Dungeon* first = game.rules->dungeons.Find("location_01", "dungeon_01")) {
    begin.startingCash = first->config.startingCash;
  }
  if (!game.database.ApplyTransaction(begin)) kLog.Error("The new game could not be stored");
  co_await EndOfFrame();
}

Routine BootContext::RunMigrations() {
  Game& game = *Game::Instance();
  Migrate(*game.rules, game.database);
  co_return;
}

Routine BootContext::StartGame() {
  Game& game = *Game::Instance();
  game.ui.tutorialElements.Reset();
  game.OpenMainScene();
  co_return;
}

void BootContext::Serialize(Archive& ar) { ar("versionText", versionText_); }

}  // namespace morvane::app
