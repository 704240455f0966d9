// A restore takes the server's game whole, or leaves the device as it was.
#include <gmock/gmock.h>

#include "linked_device.h"

namespace morvane::services {
namespace {

using Outcome = Restore::Outcome;
using Reply = std::optional<SocketDatagram>;

struct RestoreTest : LinkedDevice {
  Restore::Result RestoreGameOf(UserData user) {
    device.BeginRestore(std::move(user));
    for (int seconds = 0; seconds < 300 && !device.lastRestore; ++seconds) Pass(1);
    return device.lastRestore.value();
  }
  Restore::Result RestoreOwnGame() { return RestoreGameOf(device.Db().Live().user); }

  // The server gives this answer when it is asked for one of these partitions.
  void AnswerWith(std::set<std::string> ids, std::function<SocketDatagram(const std::string& id)> answer) {
    server.intercept = [=](const SocketDatagram& request) {
      const auto* wanted = request.As<GetUserPartition>();
      return wanted && ids.contains(wanted->partitionId) ? Reply(answer(wanted->partitionId)) : Reply();
    };
  }
  static auto Text(std::string json) {
    return [json](const std::string& id) { return SocketDatagram::Of(UserPartition{json, id}); };
  }
  bool HasDone(const std::string& deed) { return device.Db().Live().statistics.tutorial.ContainsId(deed); }
};

TEST_F(RestoreTest, FollowsARefusalAndKeepsWhatItReplaces) {
  ASSERT_TRUE(device.Play("refused"));
  server.Tell("refuse ERR_VALIDATION");
  Pass(40);
  ASSERT_TRUE(device.GetBackend().sync.HasValidationError());

  EXPECT_EQ(RestoreOwnGame().outcome, Outcome::Restored);
  EXPECT_FALSE(HasDone("refused"));
  EXPECT_TRUE(device.KeptGenerations().at(0).statistics.tutorial.ContainsId("refused"));
  ASSERT_TRUE(device.Play("afterwards"));
  Pass(10);  // a game that was left open elsewhere must not be first again
  EXPECT_TRUE(server.Holds(user, device.Db().Live()));
}

TEST_F(RestoreTest, ReplacesNothingWithWhatIsNotOneWholeGame) {
  const std::set<std::string> all = {"inventory", "locations", "statistics", "labyrinth"};
  const struct {
    const char* what;
    std::function<void()> arrange;
    Outcome outcome;
    int32_t requests;  // for partitions
  } cases[] = {
      {"empty", [&] { AnswerWith(all, Text("{}")); }, Outcome::Invalid, 4},
      {"partial", [&] { AnswerWith({"locations"}, Text("{}")); }, Outcome::Invalid, 16},
      {"mixed", [&] { AnswerWith({"labyrinth"}, Text(R"({"sequenceToken":"later"})")); }, Outcome::Invalid, 16},
      {"unreadable", [&] { AnswerWith({"inventory"}, Text(R"({"heroes":)")); }, Outcome::Invalid, 4},
      {"another partition", [&] { AnswerWith({"locations"}, [](auto&) { return Text("{}")("inventory"); }); },
       Outcome::Invalid, 2},
      {"refused", [&] { AnswerWith({"statistics"}, [](auto&) { return SocketDatagram::Error("No", 500); }); },
       Outcome::DownloadFailed, 3},
      {"newer", [&] { server.Tell("version 2.0.0-beta"); }, Outcome::NewerVersion, 4},
  };
  ASSERT_TRUE(device.Play("not sent yet"));
  server.Tell("refuse ERR_VALIDATION");
  Pass(40);
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    server.intercept = nullptr;
    each.arrange();
    asked.clear();
    const auto before = device.files.files;
    EXPECT_EQ(RestoreOwnGame().outcome, each.outcome);
    EXPECT_EQ(asked["gameDB:getUserPartition"], each.requests);
    EXPECT_TRUE(device.files.files == before);
  }
}

TEST_F(RestoreTest, TakesTheGameOfAPlayerWhoseLabyrinthTheServerDoesNotKeepYet) {
  ASSERT_TRUE(device.Play("sent"));
  Pass(40);
  for (const char* none : {"{}", R"({"sequenceToken":"","v":0})"}) {
    AnswerWith({"labyrinth"}, Text(none));
    EXPECT_EQ(RestoreOwnGame().outcome, Outcome::Restored) << none;
    EXPECT_TRUE(HasDone("sent"));
  }
  ASSERT_TRUE(device.Play("afterwards"));
  Pass(40);
  EXPECT_TRUE(server.Holds(user, device.Db().Live()));
}

TEST_F(RestoreTest, DownloadsAgainWhenAnotherDevicePlaysInBetween) {
  bool hasPlayed = false;
  server.intercept = [&](const SocketDatagram& request) {
    const auto* wanted = request.As<GetUserPartition>();
    if (wanted && wanted->partitionId == "statistics" && !std::exchange(hasPlayed, true)) {
      server::StoredGame game = server.store.Game(user);
      game.database.statistics.tutorial.SetId("elsewhere");
      game.database.SetSequenceToken("next");
      ++game.version;
      server.store.SetGame(user, game);
    }
    return Reply();
  };
  EXPECT_EQ(RestoreOwnGame().outcome, Outcome::Restored);
  EXPECT_TRUE(HasDone("elsewhere"));
  EXPECT_TRUE(server.Holds(user, device.Db().Live()));
}

TEST_F(RestoreTest, ThatFailsLeavesTheSyncRunning) {
  const Restore::Result result = RestoreGameOf({user, "wrong"});
  EXPECT_EQ(result.outcome, Outcome::LoginFailed);
  EXPECT_EQ(result.errorCode, 401);

  network.reach = server::SimulatedNetwork::Reach::Away;
  EXPECT_EQ(RestoreOwnGame().outcome, Outcome::LoginFailed);
  network.reach = server::SimulatedNetwork::Reach::Answers;
  ASSERT_TRUE(device.Play("afterwards"));
  Pass(90);
  EXPECT_TRUE(server.Holds(user, device.Db().Live()));
}

TEST(IsNewerVersion, GoesByTheNumbersAtItsBeginning) {
  for (const char* newer : {"1.3.0", "1.2.6", "1.10", "1.2.5.1", "2.0.0-beta", "2.x", "next", "99999999999.0"}) {
    EXPECT_TRUE(IsNewerVersion(newer, "1.2.5")) << newer;
  }
  for (const char* known : {"1.2.5", "1.2.0", "1.2", "1.2.5-beta", "0.0", ""}) {
    EXPECT_FALSE(IsNewerVersion(known, "1.2.5")) << known;
  }
}

}  // namespace
}  // namespace morvane::services
