// The start-up of a game that has a server.
#include <gmock/gmock.h>

#include "game_test.h"
#include "gamestate/transactions/progress.h"
#include "server/simulated_network.h"
#include "views/account/sync_down_context.h"

namespace morvane::app {
namespace {

using Reach = server::SimulatedNetwork::Reach;

struct StartWithServerTest : GameTest {
  StartWithServerTest() {
    settings.server = server::SimulatedNetwork::kUrl;
    settings.network = &network;
  }
  // The game belongs to the base class and would outlive server and network, which are members
  // here and are destroyed first. It uses both, so it has to end before them.
  ~StartWithServerTest() override { game.reset(); }

  // Returns with everything acknowledged, so a test can tell what the server has from what is done
  // later. Fast syncing is on only for these 3 seconds.
  void DoAndSync(const char* deed) {
    ASSERT_TRUE(game->database.ApplyTransaction(TutorialSetIdTransaction{deed}));
    game->backend.sync.SetFastSyncMode(true);
    Play(3);
    game->backend.sync.SetFastSyncMode(false);
    ASSERT_EQ(game->database.LatestAckTransaction(), game->database.LatestLiveTransaction());
  }
  bool HasDone(const char* deed) const { return game->database.Live().statistics.tutorial.ContainsId(deed); }
  void WaitForRestoreAndBoot() {
    Play(2);
    Tap("restore_done.okButton");
    Play(3);
    ASSERT_TRUE(game->HasStarted());
  }

  server::StandIn server{clock};
  server::SimulatedNetwork network{server, clock};
};

TEST_F(StartWithServerTest, TakesLessThanThreeSecondsWhateverTheServerDoes) {
  Start();
  Play(3);
  // Set after the first start, so the three timed starts are those of a game that has run before.
  settings.intro = true;
  for (const Reach reach : {Reach::Answers, Reach::Away, Reach::Hangs}) {
    Close();
    network.reach = reach;
    Start();
    Play(1.5f);
    EXPECT_TRUE(IsShown("boot.intro"));
    EXPECT_TRUE(game->rules) << "loading goes on behind the intro";
    // 1.5 and 1.2 seconds make 2.7, within the three that the test allows.
    Play(1.2f);
    EXPECT_TRUE(game->HasStarted());
  }
}

TEST_F(StartWithServerTest, DrawsTheGroupOnceAndBeforeTheConfigurationIsChosen) {
  // With weights 0 and 1 the draw can only give rich, so the test does not depend on luck.
  server.config.activeABTests = {{"never", 0}, {"rich", 1}};
  server.config.overrides = {{"rich", {ParseConfigValue("balancing.configId rich_config").value()}}};
  const auto start = [this] {
    Start();
    game->content.AddFile("game/rich_config.yaml", "base: main_config");
    game->content.Read();
    Play(4);
    EXPECT_EQ(game->database.Live().statistics.meta.abGroup, "rich");
    EXPECT_EQ(&game->rules->config, game->content.Find<MainConfig>("rich_config"));
  };
  start();
  Close();
  // A new draw could now only give never. The second start expects rich all the same, because the
  // group is kept in the saved statistics.
  server.config.activeABTests = {{"never", 1}};
  start();
}

TEST_F(StartWithServerTest, RunsAgainAnyNumberOfTimesAndLeavesNothingBehind) {
  Start();
  Play(3);
  DoAndSync("first");
  const auto afterRestore = [this] {
    BeginRestore({SyncAction::SyncCurrentUser});
    WaitForRestoreAndBoot();
    size_t objects = 0;
    // Each restore boots the game anew. Error screens of the former run that stayed in the world
    // would raise the count above 1.
    game->engine.world.Root().Walk([&](const SceneObject& object) { objects += object.name == "error_screens"; });
    return objects;
  };
  for (int i = 0; i < 3; ++i) EXPECT_EQ(afterRestore(), 1u);
  EXPECT_EQ(server.store.Users().size(), 1u);

  int reports = 0;
  const Connection counting = server.Received.Connect([&](const SocketDatagram& sent) {
    const auto* batch = sent.As<TelemetryBatch>();
    // Counts each mention of the id in a batch, moving one character past a find to look for the
    // next. Other datagrams give a null batch and are passed over.
    for (size_t at = 0; batch && (at = batch->payload.find("a1b2c3", at)) != std::string::npos; ++at) ++reports;
  });
  game->platform.tracking.NewMatchingId("provider", "a1b2c3");
  DoAndSync("second");
  EXPECT_EQ(reports, 1);
}

TEST_F(StartWithServerTest, OffersTheRestoreWhenFilesAreDamaged) {
  Start();
  Play(3);
  DoAndSync("safe");
  Close();
  for (auto& [name, bytes] : files.files) {
    if (name.ends_with(".db") || name == "v1_transactions.dat") bytes = "?";  // either would do without the other
  }
  Start();
  Play(2);
  Tap("damaged_with_account_box.okButton");
  WaitForRestoreAndBoot();
  EXPECT_TRUE(HasDone("safe"));
}

TEST_F(StartWithServerTest, WhatWasDoneLastIsSentWhenTheGameIsClosed) {
  Start();
  Play(3);
  DoAndSync("safe");
  ASSERT_TRUE(game->database.ApplyTransaction(TutorialSetIdTransaction{"last"}));
  Play(0.2f);
  Close();
  EXPECT_TRUE(server.store.Game(server.store.Users().at(0)).database.statistics.tutorial.ContainsId("last"));
}

// With a new keyring, nothing but his account of a games service leads back to the player's own user.
TEST_F(StartWithServerTest, AGamesAccountBringsThePasswordThatTheKeyringHasLost) {
  settings.desktop.account = "ada";
  Start();
  Play(3);
  DoAndSync("before");
  Close();
  secrets = {};
  Start();
  Play(5);
  DoAndSync("after");
  Close();
  // The last start has no account to fall back on, so only what the second start put into the new
  // keyring can lead to the same user.
  settings.desktop.account.clear();
  Start();
  Play(3);
  DoAndSync("from the new keyring");
  EXPECT_EQ(server.store.Users().size(), 1u);
}

// What was done without the server can no longer be sent. Nobody takes it from the player who wants to keep it.
TEST_F(StartWithServerTest, AGapInTheLogIsToldAndLeavesTheChoice) {
  Start();
  Play(3);
  DoAndSync("safe");
  network.reach = Reach::Away;
  for (const char* deed : {"unsent 1", "unsent 2"}) {
    ASSERT_TRUE(game->database.ApplyTransaction(TutorialSetIdTransaction{deed}));
  }
  Close();
  std::string& entries = files.files["v1_transactions.dat"];
  // One flipped bit turns the u of the first unsent deed into a t. The second deed stays whole,
  // but the log has a gap before it.
  entries[entries.find("unsent 1")] ^= 1;
  network.reach = Reach::Answers;
  // okButton keeps the game as it is, and the next start asks again. cancelButton brings the
  // server's state, which has safe but not unsent 1.
  for (const char* answer : {"okButton", "cancelButton"}) {
    Start();
    Play(5);
    EXPECT_TRUE(HasDone("unsent 1"));
    ASSERT_TRUE(IsShown("old_server_db_error"));
    Tap((std::string("old_server_db_error.") + answer).c_str());
    if (answer == std::string("cancelButton")) break;
    Play(60);
    EXPECT_FALSE(IsShown("old_server_db_error"));
    Close();
  }
  WaitForRestoreAndBoot();
  EXPECT_TRUE(HasDone("safe"));
  EXPECT_FALSE(HasDone("unsent 1"));
}

// As the README tells it.
TEST_F(StartWithServerTest, ARestoreCanBeUndone) {
  Start();
  Play(3);
  DoAndSync("safe");
  ASSERT_TRUE(game->database.ApplyTransaction(TutorialSetIdTransaction{"replaced"}));
  BeginRestore({SyncAction::SyncCurrentUser});
  WaitForRestoreAndBoot();
  ASSERT_FALSE(HasDone("replaced"));
  Close();

  // The restore has put the replaced game aside under the first name. Under the second it is taken
  // up at the next start, and that game then runs without a server.
  ASSERT_TRUE(files.Rename("v1_REPLACED_1.db", "v1_RESTORE.db"));
  Start();
  Play(40);
  EXPECT_TRUE(game->HasStarted());
  EXPECT_TRUE(HasDone("replaced"));
  EXPECT_FALSE(game->backend.HasServer());
}

}  // namespace
}  // namespace morvane::app
