#include "app/boot_context.h"

#include "app/game.h"
#include "app/intro.h"
#include "engine/platform.h"
#include "foundation/base/log.h"
#include "foundation/build_info.h"
#include "foundation/storage/archive.h"
#include "gamestate/transactions/progress.h"
#include "rules/dungeon/economy/time_away.h"
#include "rules/dungeon/progress/migrations.h"
#include "rules/heroes/migrations.h"
#include "ui/screens/screen_controller.h"
#include "views/account/cloud_service_context.h"
#include "views/account/sync_down_context.h"
#include "views/settings/consent/consent_screens.h"

namespace morvane::app {

// ---- the steps that are done at once

static void InitServerConfig(Game& game) { game.backend.LoadRemoteValues(); }

// The rules are made anew for the chosen configuration, and so forget all that they knew of other progress.
static void ChooseConfig(Game& game) {
  game.ui.lifecycle.ResetConfig();
  game.rules.reset();
  game.rules.emplace(game.ui.lifecycle.Config(), game.database, game.clock, game.random);
  game.shop.UseConfig(game.ui.lifecycle.Config());
}

static double StartingCash(Game& game) {
  const Dungeon* first = game.rules->Find("location_01", "dungeon_01");
  return first ? first->config.startingCash : 0;
}

static void StartSync(Game& game) { game.backend.StartSync(); }

static void StartMessages(Game& game) { game.backend.messages.Initialize(); }

static void StartTracking(Game& game) { game.platform.StartTracking(); }

static void StartTelemetry(Game& game) {
  game.backend.StartTelemetry();
  game.platform.ReportMatchingIds();
}

static void StartSupportDesk(Game& game) {
  game.platform.support.Initialize();
  game.IntroduceUserToSupport();
  game.platform.support.Register(game.language);
}

static void ClearNotifications(Game& game) { game.platform.NoteReturn(); }

// A migration that fails is logged, and the others still run.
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
  GameRules& rules = *game.rules;
  const GameDatabase& live = db.Live();
  Migrate("0.17.0", [&] {
    return !HeroMigration_v0_17_0::ShouldMigrate(live) || HeroMigration_v0_17_0::DoMigration(db, rules.characters);
  });
  Migrate("0.26.0", [&] { return !AdventureMigration::ShouldMigrate(live) || AdventureMigration::DoMigration(rules); });
  Migrate("0.29.0",
          [&] { return !GearMigration_v0_29_0::ShouldMigrate(live) || GearMigration_v0_29_0::DoMigration(db); });
}

static void WatchAccount(Game& game) {
  if (!CloudServiceContext::Instance()) {
    World& world = game.engine.world;
    world.Keep(game.engine.templates.Copy(*game.content.FindTemplate("error_screens"), world.ActiveScene()));
  }
  CloudServiceContext::Instance()->Initialize();
  game.backend.notSynced.Initialize();
}

static void SetFrameRate(Game& game) { game.ui.performance.SetFrameRate(game.settings.GetFrameRateLevel()); }

// ---- all steps, in their order

const BootContext::Step BootContext::kSteps[] = {
    {.label = "LoadLocalSettings", .wait = &BootContext::LoadLocalSettings},
    {.label = "InitServerConfig", .work = InitServerConfig},
    {.label = "WaitForConsent", .wait = &BootContext::WaitForConsent},
    {.label = "InitSavegame", .wait = &BootContext::InitSavegame},
    {.label = "LoadingConfig", .work = ChooseConfig},
    {.label = "RewardedAds", .wait = &BootContext::StartRewardedAds},
    {.label = "Services", .wait = &BootContext::LogIn},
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

static std::string GetVersionInfo() {
  const UserService& user = Game::Instance()->backend.user;
  return GetVersionWithBuildHashText() + (user.HasHandle() ? " " + user.UserHandle() : "");
}

void BootContext::Start() {
  Game& game = *Game::Instance();
  versionText_->SetText(GetVersionInfo());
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
  // The keyring knows whose game it was, should the files be damaged. It gets a moment to say so.
  const double patience = game.clock.SteadySeconds() + 0.5;
  while (game.secrets.IsBusy() && game.clock.SteadySeconds() < patience) co_await NextFrame();
  co_await OpenDatabase();
}

Routine BootContext::OpenDatabase() {
  using Notice = TransactionDBManager::Notice;
  TransactionDBManager& database = Game::Instance()->database;
  while (!database.IsReady()) {
    co_await database.Initialize();
    const Notice notice = database.GetNotice();
    if (notice == Notice::Damaged) co_await TellOfDamage();
    if (notice == Notice::DiskFails) co_await AskForRoom();
    if (notice == Notice::NewerVersion) {
      co_await Ask(newerVersionBox_);
      co_await Quit();
    }
  }
}

Routine BootContext::WaitForConsent() {
  DSGVOManager_v2& consent = Game::Instance()->platform.consent;
  if (consent.accepted) co_return;
  co_await WaitForIntro();
  AskForConsent(consent);
  while (!consent.accepted) co_await NextFrame();
}

Routine BootContext::InitSavegame() {
  isFirstStart_ = Game::Instance()->database.LatestLiveTransaction() == 0;
  if (isFirstStart_) co_await BeginNewGame();
}

// The A/B group is drawn first, for it may decide which configuration holds.
Routine BootContext::BeginNewGame() {
  Game& game = *Game::Instance();
  const std::string group = game.backend.remote.DrawABGroup(game.random);
  ChooseConfig(game);
  game.platform.notifications.RegisterForNotifications();
  std::string id = game.random.Guid();
  std::erase(id, '-');
  InitGameTransaction begin;
  const DateTime now = game.clock.UtcNow();
  begin.installDate = CanBeStored(now) ? ToUnixtime(now) : 1;
  begin.installVersion = kGameVersion;
  begin.abGroup = group;
  begin.mvid = "MV_" + id;
  begin.platform = PlatformName();
  begin.startingCash = StartingCash(game);
  while (!game.database.ApplyTransaction(begin)) co_await AskForRoom();
  co_await EndOfFrame();
}

// The answer may come at once, later, or when this scene has gone.
static Routine UntilDone(std::function<void(Done)> start) {
  const auto isDone = std::make_shared<bool>(false);
  start([isDone] { *isDone = true; });
  while (!*isDone) co_await NextFrame();
}

Routine BootContext::StartRewardedAds() {
  Game& game = *Game::Instance();
  return UntilDone(
      [&game](Done done) { game.platform.StartAds(game.database.Live().statistics.meta.mvid.value_or(""), done); });
}

Routine BootContext::LogIn() {
  Game::Instance()->backend.SignIn();
  versionText_->SetText(GetVersionInfo());
  co_return;
}

Routine BootContext::SignIn() {
  Game& game = *Game::Instance();
  return UntilDone([this, &game](Done done) { game.platform.SignIn(game.accounts, isFirstStart_, done); });
}

Routine BootContext::StartGame() {
  co_await WaitForIntro();
  Game& game = *Game::Instance();
  game.contexts.Clear();  // what scenes have left for each other is about the old progress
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

// The server may still have what is missing.
Routine BootContext::TellOfDamage() {
  const Game& game = *Game::Instance();
  const bool canRestore = game.backend.HasServer() && game.database.Live().user.HasCredentials();
  const TemplateRef<NoticeDialog> box = canRestore ? damagedWithAccountBox_ : damagedBox_;
  co_await Ask(box);
  if (!canRestore || !*answer_) co_return;
  BeginRestore({SyncAction::SyncCurrentUser});
  co_await Until([] { return false; });
}

// Returns when the player wants to try again.
Routine BootContext::AskForRoom() {
  const TemplateRef<NoticeDialog> box = Game::Instance()->database.HasLink() ? linkedBox_ : diskFailsBox_;
  co_await Ask(box);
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
  ar("damagedWithAccountBox", damagedWithAccountBox_);
  ar("newerVersionBox", newerVersionBox_);
  ar("diskFailsBox", diskFailsBox_);
  ar("linkedBox", linkedBox_);
}

}  // namespace morvane::app
