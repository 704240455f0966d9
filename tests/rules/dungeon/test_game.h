#pragma once
// A player in the small world of the folder `world`, with a database of his own. The files outlive him, so that a test
// can kill his game and start it again.
#include <memory>
#include <string>

#include "../../gamestate/running_game.h"
#include "foundation/base/event_bus.h"
#include "foundation/base/log.h"
#include "foundation/content/asset_store.h"
#include "foundation/ports.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/progress.h"
#include "rules/dungeon/active_delvehold.h"

namespace morvane::rules {

void AddClassesTo(AssetStore& store);
AssetStore& TestWorld();

struct TestGame {
  TestGame() {
    Start();
    db().ApplyTransaction(InitGameTransaction{
        .installDate = ToUnixtime(clock.UtcNow()), .installVersion = "1.0.0", .startingCash = 30}) ||
        Fail();
  }
  TestGame(const TestGame&) = delete;
  ~TestGame() {
    delvehold.reset();
    SetLogSink(logSink);
  }

  TransactionDBManager& db() { return running->db; }
  const GameDatabase& Live() { return db().Live(); }
  Dungeon& First() { return *rules->Find("location_01", "dungeon_01"); }
  Dungeon& Second() { return *rules->Find("location_01", "dungeon_02"); }

  void Start() {
    running = std::make_unique<RunningGame>(files, secrets);
    rules = std::make_unique<GameRules>(*ChooseMainConfig(TestWorld()), db(), clock, random);
  }
  // As if the process was killed: what is not stored is gone.
  void Kill() {
    files.failAt = 0;
    delvehold.reset();
    rules.reset();
    running.reset();
    files.failAt = -1;
  }
  // The main scene with that dungeon. Pays for the time away without asking.
  void Enter(Dungeon& dungeon) {
    if (!delvehold) {
      delvehold = std::make_unique<ActiveDelvehold>(*rules, [] { return TestWorld().Find<HeroConfig>("fighter"); });
    }
    delvehold->LoadDungeon(dungeon) || Fail();
    delvehold->OnSceneLoaded();
    delvehold->HandleOfflineTime(false);
  }
  void Play(double seconds, float frame = 1 / 60.0f) {
    for (double played = 0; played < seconds; played += double{frame}) Frame(frame);
  }
  void Frame(float seconds) {
    clock.Advance(double{seconds});
    rules->Update(seconds);
    if (delvehold) delvehold->Update(seconds);
  }

  // What a server, a purchase or somebody else's rules change.
  void Set(Dungeon& dungeon, double cash, double crystals = 0, std::vector<AreaSnapshot> piles = {}) {
    db().ApplyTransaction(DungeonAutoSaveTransaction_v2{.locationId = dungeon.location.Id(),
                                                        .dungeonId = dungeon.Id(),
                                                        .balance = cash,
                                                        .converterBalance = crystals,
                                                        .time = ToUnixtime(clock.UtcNow()),
                                                        .areaSnapshots = std::move(piles)}) ||
        Fail();
  }
  void SetLevel(Upgradable& what, int32_t level) {
    Set(what.dungeon, 1e300);
    while (what.Level() < level) what.TriggerUpgrade() || Fail();
    what.ForceApply() || Fail();
  }
  // Wins battles on the adventure map.
  void SetProgress(Dungeon& dungeon, size_t path, int32_t progress);

  static bool Fail() { throw std::logic_error("the test's own step was refused"); }

  std::vector<std::string> errors;
  LogSink logSink = SetLogSink([this](LogSeverity severity, std::string_view line) {
    if (severity == LogSeverity::Error) errors.emplace_back(line);
  });
  MemoryFiles files;
  SecretStore secrets;
  ManualClock clock;
  Random random{1};
  GlobalEventBus bus;
  RemoteValues remote;  // what the server says; nothing at first
  std::unique_ptr<RunningGame> running;
  std::unique_ptr<GameRules> rules;
  std::unique_ptr<ActiveDelvehold> delvehold;
};

}  // namespace morvane::rules
