// Registering, logging in and the token; and which games have a server at all.
#include "connection_test.h"
#include "foundation/storage/base64.h"
#include "services/backend/account/token.h"
#include "services/platform/games/third_party_accounts.h"

namespace morvane::services {
namespace {

using AccountTest = ConnectionTest;

TEST(UserHandle, IsTheEndOfTheId) {
  EXPECT_EQ(HandleOf("abcdqrstuvwx"), "QRST-UVWX");
  EXPECT_EQ(HandleOf("ab1cd"), "A-B1CD");
  EXPECT_EQ(HandleOf("a"), "A");
  EXPECT_EQ(HandleOf(""), "N/A");
}

TEST_F(AccountTest, RegistersOnceAndKeepsThePasswordOutOfFilesAndLog) {
  StartAndSync();
  const std::string password = game->db.Live().user.password;
  Start();
  game->backend.user.Login();  // one is running
  Play(2);
  EXPECT_EQ(server.store.Users().size(), 1);
  ASSERT_EQ(Heard<LoginPassword>().size(), 1);
  EXPECT_EQ(Heard<LoginPassword>()[0].password, password);
  for (const auto& [name, bytes] : files.files) EXPECT_EQ(bytes.find(password), bytes.npos) << name;
  EXPECT_EQ(log.Count(password) + log.Count(game->backend.user.AuthToken()), 0);
}

TEST_F(AccountTest, ALockedKeyringRegistersNobodyAndIsAskedAgain) {
  for (const size_t users : {0, 1}) {  // a new game, then one that has an account
    log.lines.clear();
    heard.clear();
    secrets.isLocked = true;
    Start();
    game->Progress();
    Play(100);
    EXPECT_EQ(server.store.Users().size(), users);
    EXPECT_TRUE(Heard<LoginPassword>().empty());
    EXPECT_EQ(log.Count("[ERR]"), 1);
    secrets.isLocked = false;
    EXPECT_TRUE(PlayUntilSynced());
    EXPECT_EQ(server.store.Users().size(), 1);
  }
}

TEST_F(AccountTest, AGameWhosePasswordIsGoneIsNotGivenANewUser) {
  StartAndSync();
  secrets.Erase("v1_" + game->backend.user.UserId());
  Start();
  Play(100);
  EXPECT_TRUE(Heard<RegisterUser>().empty());
}

// Both copies are gone, and the keyring opens days later. Until then nobody may take the place of the old user.
TEST_F(AccountTest, DamageUnderALockedKeyringLosesNoAccount) {
  StartAndSync();
  game->Progress(5);
  ASSERT_TRUE(PlayUntilSynced());
  const std::string user = game->backend.user.UserId();
  game.reset();
  std::erase_if(files.files, [](const auto& file) { return !file.first.ends_with(".db"); });
  for (auto& [name, bytes] : files.files) bytes = "?";
  secrets.isLocked = true;
  for (int start = 0; start < 2; ++start) {
    Start();
    game->Progress();
    Play(100);
    EXPECT_EQ(game->backend.account.UserId(), "");
  }
  secrets.isLocked = false;
  Start();
  Play(10);
  EXPECT_EQ(server.store.Users().size(), 1);
  EXPECT_EQ(game->backend.user.UserId(), user);
  EXPECT_EQ(game->backend.sync.ValidationError(), ValidationErrorType::OldLocalDB);
}

// The folder held another game once, and the keyring remembers its user.
TEST_F(AccountTest, DamageGivesAGameWithoutAnAccountNobodyElses) {
  ASSERT_TRUE(secrets.Write("v1", "old") && secrets.Write("v1_old", "secret"));
  {
    RunningGame local(files, secrets);
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(local.db.ApplyTransaction(InitGameTransaction{}));
    local.db.Save();
    ASSERT_TRUE(local.db.ApplyTransaction(InitGameTransaction{}));
  }
  files.files["v1_transactions.dat"].back() ^= 1;
  files.files["v1_transactions.dat"] += std::string(5000, '?');
  const RunningGame damaged(files, secrets, true);
  EXPECT_EQ(damaged.db.GetNotice(), TransactionDBManager::Notice::Damaged);
  EXPECT_FALSE(damaged.db.Live().user.HasCredentials());
  EXPECT_TRUE(damaged.db.IsLocal());
}

// What the log has brought back is a whole game. It was never sent, and is not taken for that of the folder's old user.
TEST_F(AccountTest, AGameThatTheLogHasRecoveredAsksForNobodyElses) {
  ASSERT_TRUE(secrets.Write("v1", "old") && secrets.Write("v1_old", "secret"));
  network.reach = server::SimulatedNetwork::Reach::Away;
  Start();
  game->Progress(5);
  game.reset();
  for (const char* file : {"v1_LIVEa.db", "v1_LIVEb.db"}) files.files[file] = "?";
  network.reach = server::SimulatedNetwork::Reach::Answers;
  Start();
  EXPECT_TRUE(PlayUntilSynced());
  EXPECT_NE(game->backend.user.UserId(), "old");
}

// So that a games account of this very user is no conflict.
TEST_F(AccountTest, ALockedKeyringHidesNoUser) {
  StartAndSync();
  const std::string user = game->backend.user.UserId();
  secrets.isLocked = true;
  Start();
  EXPECT_EQ(ThirdPartyAccountService(game->backend).CurrentUserId(), user);
}

TEST_F(AccountTest, NoProgressIsSentForAUserWhoIsNotStored) {
  Start();
  files.failAt = files.steps;
  Play(100);
  EXPECT_EQ(Heard<RegisterUser>().size(), 1);
  EXPECT_TRUE(Heard<ApplyTransactions>().empty());
  files.failAt = -1;
  EXPECT_TRUE(PlayUntilSynced());
}

TEST_F(AccountTest, ALateRegistrationDoesNotReplaceARestoredUser) {
  network.faults = {.delays = 1, .longestDelay = 10};
  Start();
  ASSERT_TRUE(PlayUntil([&] { return !Heard<RegisterUser>().empty(); }));
  ASSERT_FALSE(game->backend.user.HasCredentials());
  game->backend.SignOut();
  ASSERT_TRUE(game->db.StoreUserCredentials("restored", "secret"));
  game->backend.SignIn();
  Play(30);
  EXPECT_EQ(game->backend.user.UserId(), "restored");
  EXPECT_EQ(game->db.Live().user.userId, "restored");
}

TEST_F(AccountTest, RenewsTheTokenBeforeItRunsOut) {
  const struct {
    int32_t lifetime, waits;  // minutes
    bool isValid, logsIn;
  } cases[] = {{0, 9, true, false}, {60, 40, true, false}, {60, 50, true, true}, {60, 59, false, true}};
  for (const auto& [lifetime, waits, isValid, logsIn] : cases) {
    SCOPED_TRACE(waits);
    server.tokenSeconds = lifetime * 60;
    Start();
    ASSERT_TRUE(PlayUntil([&] { return game->backend.user.HasAuthToken(); }));
    game->backend.sync.StopSyncing();
    log.lines.clear();
    clock.Advance(waits * 60 + 30);
    EXPECT_EQ(game->backend.user.HasAuthToken(), isValid);
    EXPECT_EQ(log.Count("Loging in with UserId"), logsIn);
  }
}

TEST_F(AccountTest, AnUnreadableTokenIsAFailedLogin) {
  SocketDatagram reply = SocketDatagram::Of(TokenUpdate{});
  reply.authToken = "abc";
  AnswerWith<LoginPassword>(reply, 1);
  Start();
  Play(5);
  EXPECT_EQ(Heard<LoginPassword>().size(), 1);
  Play(1);
  EXPECT_TRUE(game->backend.user.HasAuthToken());

  ASSERT_EQ(ToBase64(R"({"userId":"???>>>","exp":7})"), "eyJ1c2VySWQiOiI/Pz8+Pj4iLCJleHAiOjd9");
  EXPECT_EQ(TokenPayload::Of("a.eyJ1c2VySWQiOiI_Pz8-Pj4iLCJleHAiOjd9.c").value().exp, 7);
}

TEST_F(AccountTest, WithoutAnAddressNothingConnectsAndNobodyWaits) {
  authored.configValues = {{"key", {5}}};
  Start("");
  game->backend.StartTelemetry();
  game->Progress();
  bool isSafe = false;
  const Connection wait = game->backend.acknowledged.AddCallback(2, [&] { isSafe = true; });
  TrackEvent("event");
  SyncUserProperties({{"key", "value"}});
  Play(100);
  EXPECT_TRUE(isSafe);
  EXPECT_EQ(RemoteValue("key", 0), 5);
  EXPECT_EQ(log.Count("[ERR]") + log.Count("[WRN]"), 0);

  game->db.Save();
  Start();
  Play(100);
  EXPECT_EQ(log.Count("began without a server"), 1);
  EXPECT_EQ(RemoteValue("key", 0), 5);
  EXPECT_EQ(network.attempts, 0);
}

}  // namespace
}  // namespace morvane::services
