#include "app/boot_context.h"

#include "app/game.h"
#include "app/intro.h"
#include "engine/platform.h"
#include "foundation/base/log.h"
#include "foundation/build_info.h"
#include "foundation/storage/archive.h"
#include "gamestate/transactions/progress.h"
#include "rules/dungeon/progress/migrations.h"
#include "rules/heroes/migrations.h"
#include "services/platform/notifications.h"
#include "ui/screens/screen_controller.h"

namespace morvane::app {

// ---- the steps that are done at once

static void InitServerConfig(Game&) {}

// The rules are made anew over it, and so forget all that they knew of other progress.
static void ChooseConfig(Game& game) {
  game.ui.lifecycle.ResetConfig();
  game.rules.reset();
  game.rules.emplace(game.ui.lifecycle.Config(), game.database, game.clock, game.random);
}

static void LogIn(Game&) {}

static void StartSync(Game&) {}

static void StartMessages(Game&) {}

static void StartTracking(Game&) {}

static void StartTelemetry(Game&) {}

static void StartSupportDesk(Game&) {}

static void ClearNotifications(Game&) {
  if (NotificationManager* notices = NotificationManager::Instance()) notices->CancelAllNotifications();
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

static void RunMigrations(Game& game) {
  TransactionDBManager& db = game.database;
  Dungeons& dungeons = game.rules->dungeons;
  const GameDatabase& live = db.Live();
  Migrate("0.17.0", [&] {
    return !HeroMigration_v0_17_0::ShouldMigrate(live) || HeroMigration_v0_17_0::DoMigration(db, dungeons.characters);
  });
  Migrate("0.26.0",
          [&] { return !AdventureMigration::ShouldMigrate(live) || AdventureMigration::DoMigration(dungeons); });
  Migrate("0.29.0",
          [&] { return !GearMigration_v0_29_0::ShouldMigrate(live) || GearMigration_v0_29_0::DoMigration(db); });
}

static void WatchAccount(Game&) {}

static void SetFrameRate(Game& game) { game.ui.performance.SetFrameRate(game.settings.GetFrameRateLevel()); }

// ---- all steps, in their order

const BootContext::Step BootContext::kSteps[] = {
    {.label = "LoadLocalSettings", .wait = &BootContext::LoadLocalSettings},
    {.label = "InitServerConfig", .work = InitServerConfig},
    {.label = "WaitForConsent", .wait = &BootContext::WaitForConsent},
    {.label = "InitSavegame", .wait = &BootContext::InitSavegame},
    {.label = "LoadingConfig", .work = ChooseConfig},
    {.label = "RewardedAds", .wait = &BootContext::StartRewardedAds},
    {.label = "Services", .work = LogIn},
    {.label = "GameDb", .work = StartSync},
    {.label = "Messages", .work = StartMessages},
    {.label = "GamesService", .wait = &BootContext::SignIn},
    {.label = "Tracking", .work = StartTracking},
    {.label = "Telemetry", .work = StartTelemetry},
    {.label = "SupportDesk", .work = StartSupportDesk},
    {.label = "Notifications", .work = ClearNotifications},
    {.label = "Migration", .work = RunMigrations},
    {.label = "CloudService", .work = WatchAccount},
    {.label = "SetFrameRate", .work = SetFrameRate},
    {.label = "Start Game", .wait = &BootContext::StartGame},
};

void BootContext::Start() {
  Game& game = *Game::Instance();
  versionText_->SetText(GetVersionWithBuildHashText());
  if (std::exchange(game.playsIntro, false)) intro_->Play(game.settings.SFX());
  Run(Boot());
}

Routine BootContext::Boot() {
  for (const Step& step : kSteps) {
    co_await NextFrame();
    currentStep_ = step.label;
    if (step.work) step.work(*Game::Instance());
    if (step.wait) co_await (this->*step.wait)();
  }
}

// ---- the steps that wait

Routine BootContext::LoadLocalSettings() {
  Game& game = *Game::Instance();
  game.ui.performance.SetGraphicsLevel(game.settings.GetGraphicsLevel());
  game.engine.framesPerSecond = 60;  // whatever the player chose: each step takes a frame
  game.ui.audio.LoadAudioSettings();
  co_await OpenDatabase();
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

Routine BootContext::WaitForConsent() { co_return; }

Routine BootContext::InitSavegame() {
  isFirstStart_ = Game::Instance()->database.LatestLiveTransaction() == 0;
  if (isFirstStart_) co_await BeginNewGame();
}

// The group is drawn first, for it may decide which configuration holds.
Routine BootContext::BeginNewGame() {
  Game& game = *Game::Instance();
  const std::string group = "<none>";
  ChooseConfig(game);
  std::string id = game.random.Guid();
  std::erase(id, '-');
  InitGameTransaction begin;
  begin.installDate = ToUnixtime(game.clock.UtcNow());
  begin.installVersion = kGameVersion;
  begin.abGroup = group;
  begin.mvid = "MV_" + id;
  begin.platform = PlatformName();
  if (const Dungeon* first = game.rules->dungeons.Find("location_01", "dungeon_01")) {
    begin.startingCash = first->config.startingCash;
  }
  while (!game.database.ApplyTransaction(begin)) co_await AskForRoom();
  co_await EndOfFrame();
}

Routine BootContext::StartRewardedAds() { co_return; }

Routine BootContext::SignIn() { co_return; }

Routine BootContext::StartGame() {
  co_await WaitForIntro();
  Game& game = *Game::Instance();
  game.contexts.Clear();  // what scenes left for each other was about the progress of before
  game.ui.tutorialElements.Reset();
  game.OpenMainScene();
}

// ---- what the player is told

Routine BootContext::WaitForIntro() {
  if (intro_->IsPlaying()) co_await Until([this] { return !intro_->IsPlaying(); });
}

Routine BootContext::Ask(TemplateRef<NoticeDialog> box) {
  co_await WaitForIntro();
  answer_.reset();
  Menu().PushScreen(box, {}, [this](bool confirmed) { answer_ = confirmed; });
  co_await Until([this] { return answer_.has_value(); });
}

// Comes back to try again.
Routine BootContext::AskForRoom() {
  co_await Ask(diskFailsBox_);
  if (!*answer_) co_await Quit();
}

Routine BootContext::Quit() {
  Game::Instance()->ui.lifecycle.Quit();
  co_await Until([] { return false; });
}

void BootContext::Serialize(Archive& ar) {
  ar("versionText", versionText_);
  ar("intro", intro_);
  ar("damagedBox", damagedBox_);
  ar("newerVersionBox", newerVersionBox_);
  ar("diskFailsBox", diskFailsBox_);
}

}  // namespace morvane::app
