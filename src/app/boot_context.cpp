#include "app/boot_context.h"

#include "app/game.h"
#include "engine/platform.h"
#include "foundation/base/log.h"
#include "foundation/build_info.h"
#include "foundation/storage/archive.h"
#include "gamestate/transactions/progress.h"
#include "rules/dungeon/progress/migrations.h"
#include "rules/heroes/migrations.h"
#include "ui/screens/screen_controller.h"

namespace morvane::app {

const BootContext::Step BootContext::kSteps[] = {
    &BootContext::ApplySettings, &BootContext::OpenDatabase,  &BootContext::ChooseConfig,
    &BootContext::BeginNewGame,  &BootContext::RunMigrations, &BootContext::StartGame,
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
  using Notice = TransactionDBManager::Notice;
  TransactionDBManager& database = Game::Instance()->database;
  while (!database.IsReady()) {
    co_await database.Initialize();
    const Notice notice = database.GetNotice();
    if (notice == Notice::Damaged) co_await Ask(damagedBox_);
    if (notice == Notice::DiskFails) co_await AskForRoom();
    if (notice == Notice::NewerVersion) {
      co_await Ask(newerVersionBox_);
      co_await Quit();
    }
  }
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
  begin.abGroup = "<none>";
  begin.mvid = "MV_" + id;
  begin.platform = PlatformName();
  if (const Dungeon* first = game.rules->dungeons.Find("location_01", "dungeon_01")) {
    begin.startingCash = first->config.startingCash;
  }
  while (!game.database.ApplyTransaction(begin)) co_await AskForRoom();
  co_await EndOfFrame();
}

// One that fails is logged, and the others still run.
template <class Call>
static void Migrate(const char* version, const Call& migrate) {
  std::string reason = "it was refused";
  try {
    if (migrate()) return;
  } catch (const std::exception& e) { reason = e.what(); }
  LogPlain(LogSeverity::Error, std::string("Migration v") + version + " failed!");
  LogPlain(LogSeverity::Error, reason);
}

Routine BootContext::RunMigrations() {
  TransactionDBManager& db = Game::Instance()->database;
  Dungeons& dungeons = Game::Instance()->rules->dungeons;
  const GameDatabase& game = db.Live();
  Migrate("0.17.0", [&] {
    return !HeroMigration_v0_17_0::ShouldMigrate(game) || HeroMigration_v0_17_0::DoMigration(db, dungeons.characters);
  });
  Migrate("0.26.0",
          [&] { return !AdventureMigration::ShouldMigrate(game) || AdventureMigration::DoMigration(dungeons); });
  Migrate("0.29.0",
          [&] { return !GearMigration_v0_29_0::ShouldMigrate(game) || GearMigration_v0_29_0::DoMigration(db); });
  co_return;
}

Routine BootContext::StartGame() {
  Game& game = *Game::Instance();
  game.ui.tutorialElements.Reset();
  game.OpenMainScene();
  co_return;
}

// ---- what the player is told

Routine BootContext::Ask(TemplateRef<YesNoMessageBox> box) {
  answer_.reset();
  Menu().PushScreen(box, {}, [this](ScreenResult answer) { answer_ = answer; });
  co_await Until([this] { return answer_.has_value(); });
}

// Comes back to try again.
Routine BootContext::AskForRoom() {
  co_await Ask(diskFailsBox_);
  if (answer_ != ScreenResult::Yes) co_await Quit();
}

Routine BootContext::Quit() {
  Game::Instance()->ui.lifecycle.Quit();
  co_await Until([] { return false; });
}

void BootContext::Serialize(Archive& ar) {
  ar("versionText", versionText_);
  ar("damagedBox", damagedBox_);
  ar("newerVersionBox", newerVersionBox_);
  ar("diskFailsBox", diskFailsBox_);
}

}  // namespace morvane::app
