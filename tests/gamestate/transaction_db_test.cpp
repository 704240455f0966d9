// Tries to lose the player's progress.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

#include "../foundation/own_folder.h"
#include "foundation/base/event_bus.h"
#include "foundation/base/log.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/digest.h"
#include "foundation/storage/memory_files.h"
#include "gamestate/transactions/boosts.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/gear.h"
#include "gamestate/transactions/progress.h"
#include "random_fields.h"
#include "raw.h"
#include "running_game.h"

using namespace morvane::gamestate;

namespace {

constexpr const char* kLogFile = "v1_transactions.dat";

using Notice = TransactionDBManager::Notice;

struct Log {
  std::vector<std::string> lines;
  LogSink before = SetLogSink([this](LogSeverity, std::string_view line) { lines.emplace_back(line); });
  ~Log() { SetLogSink(before); }
};

// What the player owns and did, whatever the tokens.
std::string StateOf(GameDatabase game) {
  game.SetSequenceToken({});
  return ToBytes(game);
}

TutorialSetIdTransaction Step(int number) { return {"step " + std::to_string(number)}; }
bool HasStep(const RunningGame& game, int number) {
  return game.db.Live().statistics.tutorial.ContainsId("step " + std::to_string(number));
}

// A player who does 200 different things. Now and then the server confirms some, and the game is paused.
struct Player {
  GameDatabase expected;  // by everything that was accepted
  uint64_t accepted = 0;
  std::optional<Transaction> refused;

  void Do(TransactionDBManager& db, const Transaction& transaction) {
    if (!db.ApplyTransaction(transaction)) {
      if (!refused) refused = transaction;
      return;
    }
    transaction.Apply(expected, false);
    ++accepted;
  }
  void Play(TransactionDBManager& db, bool hasServer, bool goesOn) {
    Do(db, InitGameTransaction{.installDate = 1000, .startingCash = 50});  // which only LIVE knows
    const std::span<const TransactionType> types = AllTransactionTypes();
    for (uint32_t i = 1; i < 200 && (goesOn || !refused); ++i) {
      RandomFields fields(i);
      Do(db, Transaction(types[1 + i * 7 % (types.size() - 1)], fields));
      if (hasServer && i % 20 == 0) db.ApplyAckTransactions(i - i % 30);
      if (i % 70 == 0) db.Save();
    }
  }
};

struct Disk {
  const char* name;
  bool hasServer;
  bool failsOnce;  // instead of for good
};
class EveryStep : public testing::TestWithParam<Disk> {};
INSTANTIATE_TEST_SUITE_P(At, EveryStep,
                         testing::Values(Disk{"LocalPowerCut", false, false}, Disk{"LocalFullDisk", false, true},
                                         Disk{"ServerPowerCut", true, false}, Disk{"ServerFullDisk", true, true}),
                         [](const auto& disk) { return disk.param.name; });

TEST_P(EveryStep, NothingIsLost) {
  const auto [name, hasServer, failsOnce] = GetParam();
  const Log quiet;
  bool whole = false;
  for (int step = 0; !whole; ++step) {
    SCOPED_TRACE(step);
    MemoryFiles files;
    SecretStore secrets;
    Player player;
    files.failAt = step;
    files.failOnce = failsOnce;
    {
      RunningGame game(files, secrets, hasServer);
      player.Play(game.db, hasServer, failsOnce);
    }
    whole = files.steps <= step;
    files.failAt = -1;

    RunningGame game(files, secrets, hasServer);
    ASSERT_TRUE(game.db.IsReady());
    ASSERT_EQ(game.db.GetNotice(), TransactionDBManager::Notice::None);
    // What was being written when the power went may have arrived or not.
    if (!failsOnce && player.refused && game.db.LatestLiveTransaction() > player.accepted) {
      player.refused->Apply(player.expected, false);
      ++player.accepted;
    }
    ASSERT_EQ(game.db.LatestLiveTransaction(), player.accepted);
    ASSERT_EQ(StateOf(game.db.Live()), StateOf(player.expected));

    ASSERT_TRUE(game.db.ApplyTransaction(Step(1)));
    ASSERT_TRUE(HasStep(RunningGame(files, secrets, hasServer), 1));
  }
}

// The disk may be full at any step of the very first action. The game then ends, and the newcomer has lost nothing.
TEST(TransactionDB, ANewcomerWithoutRoomHearsOfNoLoss) {
  const Log quiet;
  bool isStored = false;
  for (int step = 0; !isStored; ++step) {
    MemoryFiles files;
    SecretStore secrets;
    {
      RunningGame game(files, secrets, true);
      files.steps = 0;
      files.failAt = step;
      files.failOnce = true;
      isStored = game.db.ApplyTransaction(Step(0));
    }
    files.failAt = -1;
    const RunningGame game(files, secrets, true);
    EXPECT_EQ(game.db.GetNotice(), Notice::None) << step;
    EXPECT_EQ(game.db.LatestLiveTransaction(), isStored ? 1u : 0u) << step;
  }
}

// While a copy is saved for the first time, the player goes on: the cut takes the ends of both files.
TEST(TransactionDB, APowerCutInTheFirstSaveOfACopyIsNoLoss) {
  const Log quiet;
  for (int step = 0; step < 4; ++step) {
    MemoryFiles files;
    SecretStore secrets;
    {
      RunningGame game(files, secrets, true);
      for (int i = 0; i < 5; ++i) ASSERT_TRUE(game.db.ApplyTransaction(Step(i)));
      files.steps = 0;
      files.failAt = step;
      game.db.ApplyAckTransactions(3);
    }
    files.failAt = -1;
    files.files[kLogFile].pop_back();
    const RunningGame game(files, secrets, true);
    EXPECT_EQ(game.db.GetNotice(), Notice::None) << step;
    EXPECT_EQ(game.db.LatestLiveTransaction(), 4u) << step;
  }
}

// ---- the log

// Steps 0 to 4, each one transaction, that nobody has confirmed.
void PlayFiveSteps(MemoryFiles& files, SecretStore& secrets) {
  RunningGame game(files, secrets, true);
  for (int i = 0; i < 5; ++i) ASSERT_TRUE(game.db.ApplyTransaction(Step(i)));
}

size_t PlaceOf(int entry, const std::string& log) {
  size_t place = 0;
  for (int32_t size = 0; entry > 0; --entry, place += 1 + 4 + static_cast<size_t>(size) + 16) {
    std::memcpy(&size, &log[place + 1], sizeof size);
  }
  return place;
}

TEST(TransactionLog, ACutLastEntryIsTheOnlyOneThatIsLost) {
  const Log quiet;
  MemoryFiles whole;
  SecretStore secrets;
  PlayFiveSteps(whole, secrets);
  const std::string log = whole.files[kLogFile];
  for (size_t size = PlaceOf(4, log); size < log.size(); ++size) {
    MemoryFiles files = whole;
    files.files[kLogFile].resize(size);
    {
      RunningGame game(files, secrets, true);
      ASSERT_EQ(game.db.LatestLiveTransaction(), 4u) << size;
      ASSERT_TRUE(game.db.ApplyTransaction(Step(9)));
    }
    ASSERT_TRUE(HasStep(RunningGame(files, secrets, true), 9)) << size;
  }
}

TEST(TransactionLog, GoesOnBehindADamagedPlace) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  PlayFiveSteps(files, secrets);
  std::string& log = files.files[kLogFile];
  log.insert(PlaceOf(3, log), "?");
  {
    RunningGame game(files, secrets, true);
    EXPECT_EQ(game.db.LatestLiveTransaction(), 5u);
    for (int i = 7; i < 10; ++i) ASSERT_TRUE(game.db.ApplyTransaction(Step(i)));
  }
  const RunningGame game(files, secrets, true);
  EXPECT_TRUE(HasStep(game, 4) && HasStep(game, 7) && HasStep(game, 9));
  EXPECT_EQ(game.db.GetTransactions(0, 50).size(), 8u);
  EXPECT_EQ(files.files["v1_transactions.lost"], "?");
}

// LIVE's files hold the first entry. The last one may have been torn by a power cut.
TEST(TransactionLog, AFlippedBitLosesNothingInSilence) {
  const Log quiet;
  MemoryFiles whole;
  SecretStore secrets;
  PlayFiveSteps(whole, secrets);
  const std::string log = whole.files[kLogFile];
  for (size_t place = 0; place < PlaceOf(4, log); ++place) {
    SCOPED_TRACE(place);
    MemoryFiles files = whole;
    files.files[kLogFile][place] ^= static_cast<char>(1 << place % 8);
    const RunningGame game(files, secrets, true);
    const bool isCovered = place < PlaceOf(1, log);
    ASSERT_EQ(game.db.LatestLiveTransaction() == 5, isCovered);
    ASSERT_EQ(game.db.GetNotice(), isCovered ? Notice::None : Notice::Damaged);
    ASSERT_TRUE(isCovered || files.files[kLogFile].size() + files.files["v1_transactions.lost"].size() == log.size());
  }
}

TEST(TransactionLog, OfANewerGameStaysAsItIs) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  PlayFiveSteps(files, secrets);
  files.files[kLogFile] += "\1" + Seal(Raw(86, uint64_t{5}).text);
  const std::map<std::string, std::string> before = files.files;
  EXPECT_EQ(RunningGame(files, secrets, true).db.GetNotice(), Notice::NewerVersion);
  EXPECT_EQ(files.files, before);
}

TEST(TransactionLog, TakesABackupOnlyWhenItReachesFurther) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  PlayFiveSteps(files, secrets);
  const std::string log = files.files[kLogFile];

  // The copy back over the log was interrupted.
  files.files["v1_transactions.bak"] = log;
  files.files[kLogFile].resize(log.size() / 2);
  {
    RunningGame game(files, secrets, true);
    EXPECT_EQ(game.db.LatestLiveTransaction(), 5u);
    ASSERT_TRUE(game.db.ApplyTransaction(Step(5)));
    game.db.ApplyAckTransactions(6);
    files.Remove(kLogFile);
  }
  // An old backup that was never deleted.
  files.files["v1_transactions.bak"] = log;
  const RunningGame game(files, secrets, true);
  EXPECT_EQ(game.db.LatestLiveTransaction(), 6u);
  EXPECT_EQ(game.db.GetNotice(), TransactionDBManager::Notice::None);
  EXPECT_EQ(files.files[kLogFile], "");
  EXPECT_FALSE(files.Exists("v1_transactions.bak"));
}

TEST(TransactionLog, GivesBatchesAndForgetsWhatIsConfirmed) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  RunningGame game(files, secrets, true);
  for (int i = 0; i < 60; ++i) ASSERT_TRUE(game.db.ApplyTransaction(Step(i)));
  const std::vector<Transaction> batch = game.db.GetTransactions(5, 50);
  ASSERT_EQ(batch.size(), 50u);
  for (size_t i = 0; i < batch.size(); ++i) {
    EXPECT_EQ(batch[i].databaseVersion, i + 5);
    EXPECT_EQ(batch[i].As<TutorialSetIdTransaction>()->tutorialId, "step " + std::to_string(i + 5));
    EXPECT_TRUE(i == 0 || batch[i].previousToken == batch[i - 1].nextToken);
  }
  game.db.ApplyAckTransactions(40);
  EXPECT_EQ(game.db.LatestAckTransaction(), 40u);
  EXPECT_EQ(game.db.GetTransactions(40, 50).size(), 20u);
  EXPECT_FALSE(game.db.CanReapplyAcknowledgedDB(70));
  EXPECT_EQ(game.db.LatestAckTransaction(), 40u);
  ASSERT_TRUE(game.db.ApplyTransaction(Step(60)));
  EXPECT_EQ(game.db.GetTransactions(40, 50).size(), 21u);
  EXPECT_TRUE(game.db.CanReapplyAcknowledgedDB(60));
}

TEST(TransactionLog, IsShortenedOrLeftAsItWas) {
  const Log quiet;
  MemoryFiles longLog;
  SecretStore secrets;
  {
    RunningGame game(longLog, secrets, true);
    for (int i = 0; i < 8000; ++i) ASSERT_TRUE(game.db.ApplyTransaction(Step(i % 10)));
  }
  bool whole = false;
  for (int step = 0; !whole; ++step) {
    MemoryFiles files = longLog;
    {
      RunningGame game(files, secrets, true);
      files.steps = 0;
      files.failAt = step;
      game.db.ApplyAckTransactions(7000);
      EXPECT_EQ(game.db.GetTransactions(7000, 2000).size(), 1000u);
      EXPECT_TRUE(game.db.HasTransactionsFrom(6000));  // the server may forget this many
      whole = files.steps <= step;
    }
    files.failAt = -1;
    EXPECT_EQ(files.files[kLogFile].size() < longLog.files[kLogFile].size() / 3, whole) << step;
    EXPECT_EQ(RunningGame(files, secrets, true).db.LatestLiveTransaction(), 8000u) << step;
  }
}

// ---- transactions

TEST(TransactionDB, RefusesUntilItIsReady) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  RoutineLoop loop;
  TransactionDBManager db(files, secrets, loop);
  EXPECT_FALSE(db.ApplyTransaction(Step(1)));
  EXPECT_FALSE(db.StoreUserCredentials("user-1", "swordfish"));
  EXPECT_FALSE(db.CanReapplyAcknowledgedDB(0));
  EXPECT_FALSE(db.RestoreFromServer({}));
  db.ApplyAckTransactions(0);
  EXPECT_TRUE(files.files.empty());
}

TEST(TransactionDB, RefusesANumberWithoutAValueAndSaysSo) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  RunningGame game(files, secrets);
  int refusals = 0;
  const Connection listening = game.db.Refused.Connect([&] { ++refusals; });
  EXPECT_FALSE(game.db.ApplyTransaction(DungeonAutoSaveTransaction_v2{"location_01", "dungeon_01", 0, NAN, 0, 1001}));
  EXPECT_EQ(refusals, 1);
  EXPECT_TRUE(files.files.empty());
}

TEST(TransactionDB, RefusesATransactionInsideAnother) {
  Log log;
  GlobalEventBus bus;
  MemoryFiles files;
  SecretStore secrets;
  {
    RunningGame game(files, secrets, true);
    bool nested = true;
    const Connection listener = bus.Listen<GlobalBoostUpdatedMessage>(
        [&](const GlobalBoostUpdatedMessage&) { nested = game.db.ApplyTransaction(Step(1)); });
    ASSERT_TRUE(game.db.ApplyTransaction(GlobalBoostRemoveTransaction{GlobalBoostType::Boost_XP}));
    EXPECT_FALSE(nested);
    EXPECT_THAT(log.lines, testing::Contains("[ERR] [TransactionDBBase] Cannot interrupt current Transaction!"));
    ASSERT_TRUE(game.db.ApplyTransaction(Step(2)));
  }
  const RunningGame game(files, secrets, true);
  EXPECT_EQ(game.db.LatestLiveTransaction(), 2u);
  EXPECT_TRUE(HasStep(game, 2) && !HasStep(game, 1));
}

TEST(TransactionDB, GoesOnAfterOneWhoseTargetIsMissing) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  {
    RunningGame game(files, secrets);
    ASSERT_TRUE(game.db.ApplyTransaction(Step(0)));
    ASSERT_TRUE(game.db.ApplyTransaction(GearUpgradeTransaction{.gearId = "gone", .level = 2}));
  }
  RunningGame game(files, secrets);
  EXPECT_TRUE(game.db.ApplyTransaction(Step(1)));
}

TEST(TransactionDB, AGameWithoutAServerKeepsItsLogShort) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  std::string state;
  {
    RunningGame game(files, secrets);
    ASSERT_TRUE(game.db.ApplyTransaction(InitGameTransaction{.installDate = 1000, .startingCash = 50}));
    for (int i = 0; i < 2500; ++i) {
      ASSERT_TRUE(game.db.ApplyTransaction(
          DungeonAutoSaveTransaction_v2{"location_01", "dungeon_01", 0, i * 1.5, 0, 1001 + i}));
    }
    state = StateOf(game.db.Live());
  }
  const RunningGame game(files, secrets);
  EXPECT_EQ(StateOf(game.db.Live()), state);
  EXPECT_LT(files.files.at(kLogFile).size(), size_t{300} << 10);
  EXPECT_EQ(game.db.LatestAckTransaction(), 2501u);
  EXPECT_TRUE(game.db.IsLocal());
  EXPECT_TRUE(RunningGame(files, secrets, true).db.IsLocal());  // for good
}

TEST(TransactionDB, WorksOnARealDisk) {
  const Log quiet;
  const OwnFolder folder;
  DiskFiles files(folder.path);
  SecretStore secrets;
  {
    RunningGame game(files, secrets, true);
    for (int i = 0; i < 20; ++i) {
      ASSERT_TRUE(game.db.ApplyTransaction(Step(i)));
      game.db.ApplyAckTransactions(static_cast<uint64_t>(i));  // which is written beside the game
    }
    game.db.Save();
  }
  const RunningGame game(files, secrets, true);
  for (int i = 0; i < 20; ++i) EXPECT_TRUE(HasStep(game, i)) << i;
  EXPECT_GE(game.db.LatestAckTransaction(), 1u);
}

// Links that lead to themselves stand for a disk that answers every question with an error.
TEST(TransactionDB, BeginsNoNewGameOnADiskThatCannotTellWhatItHolds) {
  const Log quiet;
  const OwnFolder folder;
  DiskFiles files(folder.path);
  SecretStore secrets;
  for (const char* name : {"v1_LIVEa.db", "v1_LIVEb.db"}) std::filesystem::create_symlink(name, folder / name);
  EXPECT_EQ(RunningGame(files, secrets).db.GetNotice(), Notice::DiskFails);
}

// ---- damaged files

TEST(DatabaseFiles, TheirFormIsFixed) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  RunningGame game(files, secrets, true);
  ASSERT_TRUE(game.db.ApplyTransaction(Step(0)));
  EXPECT_EQ(files.files[kLogFile], "\1" + Seal(ToBytes(game.db.GetTransactions(0, 1).at(0))));
  const std::string copy = Seal(Raw(1, uint64_t{1}).text + ToBytes(game.db.Live()));
  EXPECT_EQ(files.files["v1_LIVEa.db"], copy);
  EXPECT_EQ(files.files["v1_LIVEb.db"], copy);
}

void Damage(MemoryFiles& files, const std::string& name) { files.files[name][files.files[name].size() / 2] ^= 1; }

TEST(DatabaseFiles, AnyDamageLeavesWhatTheOthersKnow) {
  const Log quiet;
  const char* const kCopies[] = {"v1_LIVEa.db", "v1_LIVEb.db", "v1_ACKa.db", "v1_ACKb.db"};
  for (int damaged = 0; damaged < 15; ++damaged) {
    SCOPED_TRACE(damaged);
    MemoryFiles files;
    SecretStore secrets;
    PlayFiveSteps(files, secrets);
    {
      RunningGame game(files, secrets, true);
      game.db.Save();
      game.db.ApplyAckTransactions(3);
      ASSERT_TRUE(game.db.ApplyTransaction(Step(5)));
    }
    for (int i = 0; i < 4; ++i) {
      if (damaged >> i & 1) Damage(files, kCopies[i]);
    }
    {
      RunningGame game(files, secrets, true);
      EXPECT_EQ(game.db.LatestLiveTransaction(), 6u);
      EXPECT_EQ(game.db.GetNotice(), TransactionDBManager::Notice::None);
      game.db.ApplyAckTransactions(4);
      ASSERT_TRUE(game.db.ApplyTransaction(Step(6)));
    }
    const RunningGame game(files, secrets, true);
    for (int i = 0; i < 7; ++i) EXPECT_TRUE(HasStep(game, i)) << i;
  }
}

// LIVE was saved on quit, and then the log was damaged.
TEST(DatabaseFiles, LiveMayKnowMoreThanTheLog) {
  const Log quiet;
  for (const bool hasServer : {false, true}) {
    MemoryFiles files;
    SecretStore secrets;
    PlayFiveSteps(files, secrets);
    { RunningGame(files, secrets, true).db.Save(); }
    files.files[kLogFile].resize(PlaceOf(2, files.files[kLogFile]));
    {
      RunningGame game(files, secrets, hasServer);
      EXPECT_EQ(game.db.LatestLiveTransaction(), 5u);
      ASSERT_TRUE(game.db.ApplyTransaction(Step(9)));
    }
    EXPECT_TRUE(HasStep(RunningGame(files, secrets, hasServer), 9));
  }
}

TEST(DatabaseFiles, WhenAllAreDamagedThePlayerIsToldAndTheAccountIsKnown) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  {
    RunningGame game(files, secrets, true);
    ASSERT_TRUE(game.db.ApplyTransaction(Step(0)));
    ASSERT_TRUE(game.db.StoreUserCredentials("user-1", "swordfish"));
    game.db.ApplyAckTransactions(1);
  }
  for (const char* name : {"v1_LIVEa.db", "v1_LIVEb.db", "v1_ACKa.db", "v1_ACKb.db", kLogFile}) Damage(files, name);
  const std::string damaged = files.files["v1_ACKa.db"];
  const RunningGame game(files, secrets, true);
  EXPECT_TRUE(game.db.IsReady());
  EXPECT_EQ(game.db.GetNotice(), TransactionDBManager::Notice::Damaged);
  EXPECT_TRUE(game.db.Live().user.HasCredentials());
  EXPECT_EQ(files.files["v1_ACKa.db.old"], damaged);
}

// The log does not hold this cash, so it is only there while a copy of the database is.
double StartingCashOf(const RunningGame& game) {
  GameDatabase live = game.db.Live();
  return live.locations.GetDungeon("location_01", "dungeon_01").GetCurrency(DungeonCurrencyType::MainCurrency);
}

// Closed once and killed twice: LIVE's files stand at 5, those of ACK at 8, and the log goes on from there to 11.
MemoryFiles ClosedOnceAndKilledTwice(SecretStore& secrets) {
  MemoryFiles files;
  for (const int end : {5, 8, 11}) {
    RunningGame game(files, secrets);
    if (end == 5) { EXPECT_TRUE(game.db.ApplyTransaction(InitGameTransaction{.startingCash = 50})); }
    while (static_cast<int>(game.db.LatestLiveTransaction()) < end) EXPECT_TRUE(game.db.ApplyTransaction(Step(end)));
    if (end == 5) game.db.Save();
  }
  return files;
}

TEST(DatabaseFiles, DamagedOrMissingInAnyWayLoseNothingInSilence) {
  const Log quiet;
  SecretStore secrets;
  const MemoryFiles whole = ClosedOnceAndKilledTwice(secrets);
  constexpr int kKinds = 5;  // of damage, with none
  for (int ways = 0; ways < std::pow(kKinds, 5); ++ways) {
    SCOPED_TRACE(ways);
    MemoryFiles files = whole;
    int rest = ways;
    for (const char* name : {"v1_LIVEa.db", "v1_LIVEb.db", "v1_ACKa.db", "v1_ACKb.db", kLogFile}) {
      std::string& bytes = files.files[name];
      switch (rest % kKinds) {
        case 1: Damage(files, name); break;
        case 2: bytes.resize(bytes.size() / 2 + 5); break;
        case 3: bytes.clear(); break;
        case 4: files.files.erase(name); break;
      }
      rest /= kKinds;
    }
    const auto isWhole = [&](const char* name) { return files.Read(name) == whole.Read(name); };
    const bool hasAck = isWhole("v1_ACKa.db") || isWhole("v1_ACKb.db");
    const bool hasLive = isWhole("v1_LIVEa.db") || isWhole("v1_LIVEb.db");
    const bool hasAckFiles = files.Exists("v1_ACKa.db") || files.Exists("v1_ACKb.db");
    const bool hasLog = !files.Read(kLogFile).value_or("").empty();
    // Nothing tells this from a game whose first evening ended with a power cut.
    const bool leavesNoTrace = hasLog && hasLive && !hasAckFiles;

    const RunningGame game(files, secrets);
    ASSERT_GE(game.db.LatestLiveTransaction(), hasAck ? 8u : hasLive ? 5u : 0u);
    if (hasAck || hasLive) { ASSERT_EQ(StartingCashOf(game), 50); }
    ASSERT_TRUE(game.db.LatestLiveTransaction() == 11 || game.db.GetNotice() == Notice::Damaged || leavesNoTrace);
  }
}

TEST(DatabaseFiles, ALossIsToldUntilThePlayerPlaysOn) {
  const Log quiet;
  SecretStore secrets;
  MemoryFiles files = ClosedOnceAndKilledTwice(secrets);
  std::string& log = files.files[kLogFile];
  log[PlaceOf(9, log) + 20] ^= 1;
  EXPECT_EQ(RunningGame(files, secrets).db.GetNotice(), Notice::Damaged);  // the power goes before he has read it
  {
    RunningGame game(files, secrets);
    EXPECT_EQ(game.db.GetNotice(), Notice::Damaged);
    ASSERT_TRUE(game.db.ApplyTransaction(Step(0)));
  }
  EXPECT_EQ(RunningGame(files, secrets).db.GetNotice(), Notice::None);
}

TEST(StartPlan, NeverEndsBelowTheBestCopy) {
  using enum DatabaseCopy::Loaded;
  using State = FoundLog::State;
  const struct {
    const char* name;
    FoundFiles found;
    StartPlan plan;
  } kCases[] = {
      {"nothing", {}, {}},
      {"half a first transaction", {{Damaged}, {}, {State::Whole, {{0, 1}}}}, {.isNewGame = true}},
      {"killed", {{Yes, 3}, {Yes, 2}, {State::Whole, {{2, 9}}}}, {.stretch = 0, .version = 9}},
      {"confirmed since LIVE was saved",
       {{Yes, 3}, {Yes, 7}, {State::Whole, {{7, 9}}}},
       {.liveFromAck = true, .stretch = 0, .version = 9}},
      {"ACK was deleted",
       {{Yes, 84}, {}, {State::Whole, {{111, 197}}}},
       {.notice = Notice::Damaged, .version = 84, .ackFromLive = true}},
      {"ACK is damaged and the log cannot tell",
       {{Yes, 84}, {Damaged}},
       {.notice = Notice::Damaged, .version = 84, .ackFromLive = true}},
      {"the first action after a restore was cut", {{Yes, 84}, {Yes, 84}, {State::Whole, {}, true}}, {.version = 84}},
      {"a torn log that ends before the copies",
       {{Yes, 84}, {Yes, 84}, {State::Whole, {{1, 9}}, true}},
       {.notice = Notice::Damaged, .version = 84}},
      {"LIVE is damaged and there is no log to tell",
       {{Damaged}, {Yes, 84}},
       {.notice = Notice::Damaged, .liveFromAck = true, .version = 84}},
      {"LIVE is damaged, no account was ever stored, and the log holds all of the game",
       {{Damaged}, {}, {State::Whole, {{0, 9}}}},
       {.stretch = 0, .version = 9}},
      {"both copies are damaged",
       {{Damaged}, {Damaged}, {State::Whole, {{0, 9}}}},
       {.notice = Notice::Damaged, .forgetsPlayer = true, .stretch = 0, .version = 9}},
      {"LIVE is damaged, and the log may have been longer",
       {{Damaged}, {Yes, 3}, {State::Whole, {{0, 9}}, true}},
       {.notice = Notice::Damaged, .liveFromAck = true, .stretch = 0, .version = 9}},
      {"a gap that LIVE covers",
       {{Yes, 5}, {Yes, 1}, {State::Whole, {{1, 3}, {4, 9}}}},
       {.stretch = 1, .version = 9, .ackFromLive = true}},
      {"a gap that nobody covers",
       {{Yes, 2}, {Yes, 1}, {State::Whole, {{1, 3}, {4, 9}}}},
       {.notice = Notice::Damaged, .stretch = 0, .version = 3}},
      {"a broken end",
       {{Yes, 2}, {Yes, 1}, {State::Broken, {{1, 3}}}},
       {.notice = Notice::Damaged, .stretch = 0, .version = 3}},
      {"a newer copy", {{Damaged}, {Newer}}, {Notice::NewerVersion}},
  };
  const auto fields = [](const StartPlan& p) {
    return std::tuple(p.notice, p.isNewGame, p.forgetsPlayer, p.liveFromAck, p.stretch, p.version, p.ackFromLive);
  };
  for (const auto& [name, found, plan] : kCases) EXPECT_EQ(fields(PlanStart(found)), fields(plan)) << name;
}

TEST(DatabaseFiles, ThatCannotBeReadNowAreLeftAlone) {
  const Log quiet;
  for (const std::set<std::string>& names : {std::set<std::string>{kLogFile}, {"v1_LIVEa.db", "v1_LIVEb.db"}}) {
    MemoryFiles files;
    SecretStore secrets;
    PlayFiveSteps(files, secrets);
    const std::map<std::string, std::string> before = files.files;
    files.unreadable = names;
    RunningGame game(files, secrets, true);
    EXPECT_EQ(game.db.GetNotice(), Notice::DiskFails);
    EXPECT_EQ(files.files, before);
    files.unreadable.clear();
    game.Boot();
    EXPECT_TRUE(game.db.IsReady() && HasStep(game, 4));
  }
}

TEST(DatabaseFiles, ThatWereKeptAsideAreNeverReplaced) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  for (const char* bytes : {"first", "second"}) {
    files.files["v1_LIVEa.db"] = bytes;
    EXPECT_EQ(RunningGame(files, secrets).db.GetNotice(), Notice::Damaged);
  }
  EXPECT_EQ(files.files["v1_LIVEa.db.old"], "first");
  EXPECT_EQ(files.files["v1_LIVEa.db.old2"], "second");
}

TEST(DatabaseFiles, OfANewerGameStayAsTheyAre) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  PlayFiveSteps(files, secrets);
  { RunningGame(files, secrets, true).db.Save(); }
  for (const char* name : {"v1_LIVEa.db", "v1_LIVEb.db"}) {
    std::string_view file = files.files[name];
    std::string payload(*Unseal(file));
    payload[12] = 99;  // the version of the database's record
    files.files[name] = Seal(payload);
  }
  const std::map<std::string, std::string> before = files.files;
  RunningGame game(files, secrets, true);
  EXPECT_FALSE(game.db.IsReady());
  EXPECT_EQ(game.db.GetNotice(), TransactionDBManager::Notice::NewerVersion);
  EXPECT_FALSE(game.db.ApplyTransaction(Step(1)));
  game.db.Save();
  EXPECT_EQ(files.files, before);
}

// ---- the account and the restore

TEST(Account, ThePasswordIsInNoFile) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  {
    RunningGame game(files, secrets, true);
    ASSERT_TRUE(game.db.ApplyTransaction(Step(0)));
    ASSERT_TRUE(game.db.StoreUserCredentials("user-1", "swordfish"));
  }
  for (const auto& [name, bytes] : files.files) EXPECT_EQ(bytes.find("swordfish"), std::string::npos) << name;
  const RunningGame game(files, secrets, true);
  EXPECT_EQ(game.db.Live().user.userId, "user-1");
  EXPECT_EQ(game.db.Live().user.password, "swordfish");
}

GameDatabase Downloaded() {
  GameDatabase downloaded;
  downloaded.user = {"user-2", "marlin"};
  downloaded.statistics.tutorial.SetId("step 100");
  downloaded.SetSequenceToken("new");
  downloaded.inventory.databaseVersion = 70;
  return downloaded;
}

TEST(Restore, TakesNothingEmptyOrMixed) {
  const Log quiet;
  GameDatabase mixed = Downloaded();
  mixed.labyrinth.sequenceToken = "old";
  for (const GameDatabase& downloaded : {GameDatabase{.user = mixed.user}, mixed}) {
    MemoryFiles files;
    SecretStore secrets;
    PlayFiveSteps(files, secrets);
    RunningGame game(files, secrets, true);
    const std::map<std::string, std::string> before = files.files;
    EXPECT_FALSE(game.db.RestoreFromServer(downloaded));
    EXPECT_EQ(files.files, before);
  }
}

// As the README tells it.
TEST(Restore, CanBeUndone) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  PlayFiveSteps(files, secrets);
  for (int restores = 0; restores < 2; ++restores) {
    RunningGame game(files, secrets, true);
    ASSERT_TRUE(game.db.StoreUserCredentials("user-1", "swordfish"));
    ASSERT_TRUE(game.db.RestoreFromServer(Downloaded()));
  }
  files.files["v1_RESTORE.db"] = files.files.at("v1_REPLACED_1.db");
  const RunningGame game(files, secrets, true);
  EXPECT_TRUE(HasStep(game, 4) && !HasStep(game, 100));
  EXPECT_TRUE(game.db.IsLocal());
  EXPECT_TRUE(files.Exists("v1_REPLACED_2.db"));
}

TEST(Restore, ThatCannotBeUsedIsKept) {
  const Log quiet;
  MemoryFiles files;
  SecretStore secrets;
  PlayFiveSteps(files, secrets);
  files.files["v1_RESTORE.db"] = Seal(Raw(99).text);
  const std::map<std::string, std::string> before = files.files;
  EXPECT_EQ(RunningGame(files, secrets, true).db.GetNotice(), Notice::NewerVersion);
  EXPECT_EQ(files.files, before);

  Damage(files, "v1_RESTORE.db");
  RunningGame game(files, secrets, true);
  EXPECT_EQ(game.db.GetNotice(), Notice::Damaged);
  EXPECT_TRUE(HasStep(game, 4) && files.Exists("v1_RESTORE.db.old"));
  ASSERT_TRUE(game.db.RestoreFromServer(Downloaded()));
  game.Boot();
  EXPECT_EQ(game.db.GetNotice(), Notice::None);
}

TEST(Restore, TheFirstActionAfterwardsIsLostOnlyWhenThePlayerHearsOfIt) {
  const Log quiet;
  bool isStored = false;
  for (int step = 0; !isStored; ++step) {
    SCOPED_TRACE(step);
    MemoryFiles files;
    SecretStore secrets;
    {
      RunningGame game(files, secrets, true);
      ASSERT_TRUE(game.db.RestoreFromServer(Downloaded()));
      game.Boot();
      files.steps = 0;
      files.failAt = step;  // the power goes
      isStored = game.db.ApplyTransaction(Step(0)) && files.steps <= step;
    }
    files.failAt = -1;
    MemoryFiles whole = files;
    EXPECT_EQ(RunningGame(files, secrets, true).db.GetNotice(), Notice::None);
    if (!isStored) continue;

    const std::string log = whole.files.at(kLogFile);
    for (const std::string& damaged : {std::string(), log.substr(0, log.size() / 2), std::string(log.size(), '\0')}) {
      files = whole;
      files.files[kLogFile] = damaged;
      EXPECT_EQ(RunningGame(files, secrets, true).db.GetNotice(), Notice::Damaged) << damaged.size();
    }
    whole.files.erase(kLogFile);
    EXPECT_EQ(RunningGame(whole, secrets, true).db.GetNotice(), Notice::Damaged);
  }
}

TEST(Restore, IsAllOrNothing) {
  Log quiet;
  const GameDatabase downloaded = Downloaded();
  for (const bool failsOnce : {false, true}) {
    bool whole = false;
    for (int step = 0; !whole; ++step) {
      SCOPED_TRACE(testing::Message() << step << (failsOnce ? " once" : ""));
      MemoryFiles files;
      SecretStore secrets;
      PlayFiveSteps(files, secrets);
      bool restored = false;
      {
        RunningGame game(files, secrets, true);
        ASSERT_TRUE(game.db.StoreUserCredentials("user-1", "swordfish"));
        game.db.ApplyAckTransactions(2);
        files.steps = 0;
        files.failAt = step;
        files.failOnce = failsOnce;
        restored = game.db.RestoreFromServer(downloaded);
        EXPECT_EQ(game.db.IsReady(), !restored);
        whole = files.steps <= step;
      }
      files.failAt = -1;
      RunningGame game(files, secrets, true);
      ASSERT_TRUE(game.db.IsReady());
      ASSERT_EQ(game.db.LatestLiveTransaction(), restored ? 70u : 5u);
      ASSERT_EQ(game.db.LatestAckTransaction(), restored ? 70u : 2u);
      EXPECT_EQ(HasStep(game, 100), restored);
      EXPECT_EQ(HasStep(game, 4), !restored);
      EXPECT_EQ(game.db.Live().user.userId, restored ? "user-2" : "user-1");
      EXPECT_EQ(game.db.Live().user.password, restored ? "marlin" : "swordfish");
      ASSERT_TRUE(game.db.ApplyTransaction(Step(5)));
      EXPECT_TRUE(!restored || game.db.GetTransactions(70, 1).at(0).previousToken == "new");
    }
  }
}

}  // namespace
