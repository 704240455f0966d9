// The log on its way to the server.
#include "connection_test.h"
#include "foundation/storage/base64.h"

namespace morvane::services {
namespace {

using testing::ElementsAre;

struct SyncTest : ConnectionTest {
  SyncTest() { StartAndSync(); }
  GameDBService& sync() { return game->backend.sync; }
  size_t Batches() const { return Heard<ApplyTransactions>().size(); }
  // The same user plays on somewhere else.
  void PlayElsewhere(int transactions) {
    const MemoryFiles here = files;
    game->Progress(transactions, "elsewhere");
    ASSERT_TRUE(PlayUntilSynced());
    game.reset();
    files = here;
    Start();
  }
};

TEST_F(SyncTest, AFewWaitForEachOtherUnlessItIsInAHurry) {
  game->Progress(49);
  Play(28);
  EXPECT_EQ(Batches(), 0);
  EXPECT_GE(log.Count("Delaying 49 Transactions... Length: "), 5);
  Play(8);
  EXPECT_TRUE(game->IsSynced());

  sync().SetFastSyncMode(true);
  for (int i = 0; i < 3; ++i) {
    game->Progress();
    Play(1.5);
    EXPECT_TRUE(game->IsSynced());
  }
}

TEST_F(SyncTest, ALongLogDrainsBatchAfterBatch) {
  game->Progress(500);
  Play(7);
  EXPECT_TRUE(game->IsSynced());
  EXPECT_EQ(Batches(), 10);

  game->Progress(30, std::string(5000, 'x'));  // four of these fill a batch
  Play(7);
  EXPECT_EQ(Batches(), 17);
  EXPECT_TRUE(PlayUntilSynced());
}

TEST_F(SyncTest, WhatFitsNoBatchGoesAloneOrIsReportedOnce) {
  game->Progress(1, std::string(22'500, 'x'));
  EXPECT_TRUE(PlayUntilSynced());
  game->backend.StartTelemetry();
  game->Progress(1, std::string(25'000, 'x'));
  Play(600);
  EXPECT_EQ(log.Count("Cannot send datagram"), 1);
  EXPECT_EQ(log.Count("cannot be sent"), 1);
  EXPECT_EQ(
      std::ranges::count_if(Heard<TelemetryBatch>(),
                            [](const auto& batch) { return batch.payload.find("Unsendable") != std::string::npos; }),
      1);
}

TEST_F(SyncTest, EachErrorHasItsPause) {
  const struct {
    int32_t code;
    const char* text;
    double pause;  // with the 5 seconds by which the socket delays a kind that failed
  } cases[] = {
      {400, "ERR_UNKNOWN_CMD", 125},
      {500, "ERR_VALIDATION_TIMEOUT", 15},
      {400, "ERR_UNEXPECTED_TRANSACTION_ID", 15},
      {400, "Cannot parse transactions", 15},
      {400, "something else", 6},
      {403, "ERR_VALIDATION", 125},
  };
  sync().SetFastSyncMode(true);
  for (const auto& [code, text, pause] : cases) {
    heard.clear();
    AnswerWith<ApplyTransactions>(SocketDatagram::Error(text, code), 1);
    game->Progress();
    ASSERT_TRUE(PlayUntil([&] { return Batches() == 1; }));
    const double refusedAt = clock.SteadySeconds();
    ASSERT_TRUE(PlayUntilSynced()) << text;
    EXPECT_NEAR(clock.SteadySeconds() - refusedAt, pause, 1) << text;
  }
}

TEST_F(SyncTest, TheServerDeniesAtOnceOrAtTheThirdTime) {
  const std::pair<const char*, size_t> cases[] = {
      {"ERR_VALIDATION: too rich", 1}, {"ERR_UNEXPECTED_SEQUENCE_TOKEN", 3}, {"Cannot parse transactions", 3}};
  int errors = 0;
  const Connection listener = sync().ValidationErrorOccurred.Connect([&] { ++errors; });
  game->Progress();
  for (const auto& [text, refusals] : cases) {
    heard.clear();
    AnswerWith<ApplyTransactions>(SocketDatagram::Error(text, 400));
    Play(400);
    EXPECT_TRUE(sync().HasValidationError()) << text;
    EXPECT_EQ(Batches(), refusals) << text;
    sync().ClearValidationError();
  }
  EXPECT_EQ(errors, 3);
}

TEST_F(SyncTest, LostRepliesCostNoProgress) {
  const Connection loser = server.Received.Connect([&](const SocketDatagram& request) {
    network.faults.loses = request.As<ApplyTransactions>() && Batches() % 2 == 1;
  });
  for (int round = 1; round <= 4; ++round) {  // more often than the server may refuse in a row
    game->Progress(3);
    ASSERT_TRUE(PlayUntil([&] { return network.faults.loses > 0; }));
    network.faults.loses = 0;
    ASSERT_TRUE(PlayUntilSynced());
  }
  EXPECT_EQ(log.Count("ERR_UNEXPECTED_TRANSACTION_ID"), 4);
}

TEST_F(SyncTest, ItCannotFollowAServerThatHoldsMore) {
  PlayElsewhere(5);
  game->Progress(2);
  Play(10);
  EXPECT_EQ(sync().ValidationError(), ValidationErrorType::OldLocalDB);
  EXPECT_EQ(game->db.LatestAckTransaction(), 1);
}

TEST_F(SyncTest, WhatAnotherDeviceSentDoesNotCountAsOurs) {
  PlayElsewhere(2);
  game->Progress(2);
  Play(10);
  EXPECT_EQ(sync().ValidationError(), ValidationErrorType::ServerDenied);
  EXPECT_EQ(game->db.LatestAckTransaction(), 1);
}

// A reply was lost, and then the server has no partition that could tell whose play it holds.
TEST_F(SyncTest, AServerThatKeepsNoPartitionYetStopsNobody) {
  const SocketDatagram answers[] = {
      SocketDatagram::Error("No such partition", 404),
      SocketDatagram::Of(UserPartition{"", "labyrinth"}),
      SocketDatagram::Of(UserPartition{"{}", "labyrinth"}),
      SocketDatagram::Of(UserPartition{std::string(2 << 20, ' '), "labyrinth"}),
  };
  for (const SocketDatagram& answer : answers) {
    const uint64_t before = game->db.LatestLiveTransaction();
    game->Progress(3);
    const MemoryFiles killed = files;
    ASSERT_TRUE(PlayUntilSynced());
    game.reset();
    files = killed;
    Start();
    ASSERT_EQ(game->db.LatestAckTransaction(), before);
    game->Progress(2);
    AnswerWith<GetUserPartition>(answer);
    EXPECT_TRUE(PlayUntilSynced());
  }
  const uint64_t ours = game->db.LatestAckTransaction();
  PlayElsewhere(2);
  AnswerWith<GetUserPartition>(answers[0]);
  game->Progress(4);
  Play(200);
  EXPECT_EQ(sync().ValidationError(), ValidationErrorType::ServerDenied);
  EXPECT_EQ(game->db.LatestAckTransaction(), ours) << "a purchase would have been confirmed";
}

TEST_F(SyncTest, AReplyThatNamesMoreThanWasSentIsNotBelieved) {
  for (const uint64_t tooMany : {uint64_t{6}, uint64_t{1'000'000}}) {
    game->Progress(3);
    server.intercept = [&, isFirst = true](const SocketDatagram& request) mutable -> std::optional<SocketDatagram> {
      if (!request.As<ApplyTransactions>() || !std::exchange(isFirst, false)) return {};
      game->Progress(6);  // while the batch is on its way
      return SocketDatagram::Of(LastTransactionId{game->db.LatestLiveTransaction() - 6 + tooMany});
    };
    EXPECT_TRUE(PlayUntilSynced());
    EXPECT_FALSE(sync().HasValidationError());
  }
}

TEST_F(SyncTest, AServerThatLostItsLatestDataGetsItAgain) {
  const std::string user = game->backend.user.UserId();
  const server::StoredGame backup = server.store.Game(user);
  for (const bool startsAnew : {false, true}) {
    game->Progress(300);
    ASSERT_TRUE(PlayUntilSynced());
    server.store.SetGame(user, backup);
    if (startsAnew) Start();
    game->Progress();
    EXPECT_TRUE(PlayUntilSynced());
  }
}

// The server names what it holds, and has lost that when it is asked whose play it is. A refusal after that is one more
// sign of the same trouble, not of another device.
TEST_F(SyncTest, AServerThatLosesDataAgainAndAgainTakesNothingBack) {
  const std::string user = game->backend.user.UserId();
  std::vector<server::StoredGame> backups;
  for (int i = 0; i < 3; ++i) {
    backups.push_back(server.store.Game(user));
    game->Progress();
    ASSERT_TRUE(PlayUntilSynced());
  }
  game->Progress(3);
  int batches = 0, named = 0;
  server.intercept = [&](const SocketDatagram& request) -> std::optional<SocketDatagram> {
    const bool isBatch = request.As<ApplyTransactions>();
    if (isBatch && ++batches == 1) return SocketDatagram::Error("Timed out.", 504);
    if (isBatch && !backups.empty()) {
      server.store.SetGame(user, backups.back());
      backups.pop_back();
    }
    if (!request.As<GetLastTransactionId>() || ++named > 2) return {};
    return SocketDatagram::Of(LastTransactionId{game->db.LatestLiveTransaction()});
  };
  EXPECT_TRUE(PlayUntilSynced());
  EXPECT_FALSE(sync().HasValidationError());
}

TEST_F(SyncTest, AServerThatRefusesEverythingTakesThePlayerBackTwiceAtMost) {
  AnswerWith<ApplyTransactions>(SocketDatagram::Error("ERR_VALIDATION", 400));
  using enum ValidationErrorType;
  for (const ValidationErrorType told : {ServerDenied, ServerDenied, OldServerDB, OldServerDB}) {
    game->Progress();
    Play(100);
    EXPECT_EQ(sync().ValidationError(), told);
    Start();
  }
  Play(100);
  sync().RestUntilNextStart();  // the player keeps his game
  server.intercept = nullptr;
  Play(100);
  EXPECT_FALSE(game->IsSynced());
  Start();
  EXPECT_TRUE(PlayUntilSynced());
}

// Each restore would cost the player all that he has done since the one before.
TEST_F(SyncTest, AServerThatRefusesForWeeksTakesNobodyBackAgain) {
  AnswerWith<ApplyTransactions>(SocketDatagram::Error("ERR_VALIDATION", 400));
  using enum ValidationErrorType;
  for (const double daysLater : {0, 0, 5, 5, 10}) {
    const bool isLate = daysLater > 0;
    clock.Advance(daysLater * 86400);
    Start();
    game->Progress();
    Play(100);
    EXPECT_EQ(sync().ValidationError(), isLate ? OldServerDB : ServerDenied) << daysLater;
  }
}

TEST_F(SyncTest, WhatADamagedLogNoLongerHoldsIsToldAtOnce) {
  network.reach = server::SimulatedNetwork::Reach::Away;
  game->Progress(5);
  game->db.Save();
  game->Progress(2);
  game.reset();
  std::string& entries = files.files["v1_transactions.dat"];
  entries[entries.find("step3")] ^= 1;
  network.reach = server::SimulatedNetwork::Reach::Answers;
  Start();
  EXPECT_EQ(game->db.LatestLiveTransaction(), 8);
  Play(10);
  EXPECT_EQ(sync().ValidationError(), ValidationErrorType::OldServerDB);
  EXPECT_EQ(Batches(), 0);

  sync().RestUntilNextStart();  // the player would rather go on
  game->Progress(3);
  Play(100);
  EXPECT_FALSE(sync().HasValidationError());
  EXPECT_EQ(Batches(), 0);
}

// Only this device knows it, until it saves the dungeon.
TEST_F(ConnectionTest, TheServerIsToldOfNoStartingCash) {
  {
    RunningGame offline(files, secrets, true);
    ASSERT_TRUE(offline.db.ApplyTransaction(InitGameTransaction{.startingCash = 450}));
  }
  Start();
  ASSERT_TRUE(PlayUntil([this] { return game->IsSynced(); }));
  EXPECT_THAT(FromBase64(Heard<ApplyTransactions>().at(0).transactions).value(), testing::HasSubstr("\"sc\":0}"));
}

TEST_F(SyncTest, WhatWaitsIsSentWhenThePlayerLeaves) {
  game->Progress(3);
  Play(2);
  EXPECT_EQ(Batches(), 0);
  sync().SendWhatWaits();
  const GameDatabase left = game->db.Live();
  game.reset();
  EXPECT_TRUE(server.Holds(server.store.Users().at(0), left));
}

TEST_F(SyncTest, AnotherAccountBeginsAnewAndHearsNoOldReply) {
  game->Progress(60);
  ASSERT_TRUE(PlayUntil([&] { return game->db.LatestAckTransaction() > 50; }));
  game->Progress(50);
  bool isConfirmed = false;
  const Connection wait = game->backend.acknowledged.AddCallback(60, [&] { isConfirmed = true; });
  sync().SetFastSyncMode(true);
  clock.Advance(5);
  sync().Step();  // a batch is on its way

  sync().RestUntilNextStart();  // the other account has no part in that
  game->backend.SignOut();
  const std::string other = server.store.AddUser();
  server::StoredGame theirs = {.version = 7};
  theirs.database.SetSequenceToken("token");
  server.store.SetGame(other, theirs);
  ForEachPartition(theirs.database, [](std::string_view, Partition& partition) { partition.databaseVersion = 7; });
  theirs.database.user = {other, server.store.NewPassword(other)};
  ASSERT_TRUE(game->db.RestoreFromServer(theirs.database));
  game->Boot();
  game->backend.SignIn();
  game->backend.StartSync();
  game->Progress(100);
  EXPECT_TRUE(PlayUntilSynced());
  EXPECT_EQ(server.store.Game(other).version, 107);
  EXPECT_FALSE(isConfirmed);
}

TEST_F(SyncTest, FetchesAPartitionOfAnotherUser) {
  const std::string other = server.store.AddUser(), token = game->backend.user.AuthToken();
  server.store.SetGame(other, {.version = 7});
  std::vector<uint64_t> versions;
  const auto note = [&](std::optional<Locations> got) { versions.push_back(got ? got->databaseVersion : 0); };
  for (const std::string& password : {server.store.NewPassword(other), std::string("wrong")}) {
    const RequestHandle request = sync().GetPartition<Locations>(other, password, note);
    Play(1);
  }
  UserPartition endless = {ToJson(Locations()).value() + std::string(2 << 20, ' '), "locations"};
  AnswerWith<GetUserPartition>(SocketDatagram::Of(endless));
  std::optional<bool> wasRead;
  const RequestHandle request = sync().GetPartition<Locations>(
      other, server.store.NewPassword(other), [&](std::optional<Locations> got) { wasRead = got.has_value(); });
  PlayUntil([&] { return wasRead.has_value(); });
  EXPECT_EQ(wasRead, false);
  EXPECT_THAT(versions, ElementsAre(7, 0));
  EXPECT_EQ(game->backend.user.AuthToken(), token);
}

TEST_F(SyncTest, EverythingArrivesOverABadWire) {
  for (uint32_t seed = 1; seed <= 5; ++seed) {
    SCOPED_TRACE(seed);
    std::mt19937 random(seed);
    network.faults = {.loses = 0.1, .doubles = 0.1, .delays = 0.2, .chunks = 0.3, .breaks = 0.05};
    for (int round = 0; round < 20; ++round) {
      game->Progress(static_cast<int>(random() % 30));
      Play(random() % 60);
      if (random() % 8 == 0) Start();
      if (random() % 8 == 0) server.Restart();
    }
    network.faults = {};
    ASSERT_TRUE(PlayUntilSynced());
  }
  EXPECT_EQ(server.store.Users().size(), 1);
}

TEST_F(SyncTest, NothingThatAServerSaysDoesHarm) {
  std::string manyMessages = R"({"type":"userMessages","subType":"listResult","messages":[{})";
  for (int i = 0; i < 100'000; ++i) manyMessages += ",{}";
  const std::string nonsense[] = {
      "",
      "null",
      "[]",
      "\xff\xfe",
      std::string(100'000, '['),
      std::string(500, '[') + std::string(500, ']'),
      manyMessages + "]}",
      R"({"datagramId":1e99})",
      R"({"type":5})",
      R"({"type":"chunkedData","id":"a","idx":0,"length":1,"chunk":"{"})",
      R"({"type":"error","errorCode":401})",
      R"({"type":"logs","subType":"startStream","recipientToken":{}})",
  };
  const SocketDatagram replies[] = {
      SocketDatagram::Of(Pong{}),
      SocketDatagram::Of(RegisterResult{}),
      SocketDatagram::Of(TokenUpdate{}),
      SocketDatagram::Of(UserPartition{}),
      SocketDatagram::Of(LastTransactionId{}),
      SocketDatagram::Error("", INT32_MIN),
      SocketDatagram::Of(GetConfigResult{{.payload = "AQAAAAEAAAD///9/"}}),
  };
  game->Progress(60);
  for (const SocketDatagram& reply : replies) {
    heard.clear();
    server.intercept = [&](const SocketDatagram&) { return reply; };
    for (const std::string& text : nonsense) network.Inject(text);
    Play(30);
    Start();
    Play(30);
    EXPECT_LT(heard.size(), 60) << reply.KindName();
    EXPECT_LT(game->backend.socket.PendingCount(), 10);
    EXPECT_EQ(game->db.LatestAckTransaction(), 1);
  }
  server.intercept = nullptr;
  EXPECT_TRUE(PlayUntilSynced());
}

TEST(TransactionWaitUtil, CallsTheNewestFirstAndOnlyWhoStillWaits) {
  TransactionWaitUtil waits;
  std::vector<uint64_t> called;
  std::vector<Connection> connections;
  for (const uint64_t id : {5, 6, 7, 9})
    connections.push_back(waits.AddCallback(id, [&, id] { called.push_back(id); }));
  connections[1].End();
  waits.ProcessUpdates(7);
  EXPECT_THAT(called, ElementsAre(7, 5));
  waits.ProcessUpdates(9);
  EXPECT_THAT(called, ElementsAre(7, 5, 9));
}

}  // namespace
}  // namespace morvane::services
