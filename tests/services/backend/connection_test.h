#pragma once
// A device and the stand-in server in one process, on a clock that the test moves.
#include <gmock/gmock.h>

#include "../../gamestate/running_game.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/transactions/progress.h"
#include "lockable_secrets.h"
#include "server/simulated_network.h"
#include "services/backend/backend.h"

namespace morvane::services {

// Keeps the log for as long as it lives.
struct HeardLog {
  HeardLog() : before(SetLogSink([this](LogSeverity, std::string_view line) { lines.emplace_back(line); })) {}
  ~HeardLog() { SetLogSink(before); }
  long Count(std::string_view words) const {
    return std::ranges::count_if(lines, [&](const std::string& line) { return line.find(words) != line.npos; });
  }
  std::vector<std::string> lines;
  LogSink before;
};

// One run of the game, as far as the server has to do with it. Destroying it is a kill.
struct OnlineGame : RunningGame {
  OnlineGame(Files& files, SecretStore& secrets, const Clock& clock, const Backend::Settings& settings)
      : RunningGame(files, secrets, !settings.url.empty()), backend(db, secrets, files, clock, settings) {
    backend.LoadRemoteValues();
    if (db.LatestLiveTransaction() == 0) {
      EXPECT_TRUE(db.ApplyTransaction(InitGameTransaction{.abGroup = "B", .mvid = "MV_1"}));
    }
    backend.SignIn();
    backend.StartSync();
  }
  void Progress(int transactions = 1, const std::string& name = "step") {
    for (int i = 0; i < transactions; ++i) {
      ASSERT_TRUE(db.ApplyTransaction(TutorialSetIdTransaction{name + std::to_string(db.LatestLiveTransaction())}));
    }
  }
  bool IsSynced() const { return db.LatestAckTransaction() == db.LatestLiveTransaction(); }

  Backend backend;
};

struct ConnectionTest : testing::Test {
  static constexpr float kFrame = 0.125f;

  void Start(const std::string& url = server::SimulatedNetwork::kUrl) {
    game.reset();
    game.emplace(files, secrets, clock, Backend::Settings{url, &network, &authored, "Linux"});
  }
  void StartAndSync() {
    Start();
    ASSERT_TRUE(PlayUntilSynced());
    heard.clear();
  }
  void Play(double seconds) {
    for (; seconds > 0; seconds -= kFrame) {
      clock.Advance(kFrame);
      game->backend.Step(kFrame);
    }
  }
  bool PlayUntil(const std::function<bool()>& isDone, double patience = 600) {
    for (; patience > 0 && !isDone(); patience -= kFrame) Play(kFrame);
    return isDone();
  }
  bool PlayUntilSynced() {
    return PlayUntil([this] { return game->IsSynced(); }) && server.Holds(game->backend.user.UserId(), game->db.Live());
  }

  // What the server has got of that kind.
  template <class T>
  std::vector<T> Heard() const {
    std::vector<T> found;
    for (const SocketDatagram& datagram : heard) {
      if (const T* fields = datagram.As<T>()) found.push_back(*fields);
    }
    return found;
  }
  // The server answers the next `times` requests of that kind with this.
  template <class T>
  void AnswerWith(SocketDatagram reply, int times = INT_MAX) {
    server.intercept = [=](const SocketDatagram& request) mutable {
      return request.As<T>() && times-- > 0 ? std::optional(reply) : std::nullopt;
    };
  }

  HeardLog log;
  ManualClock clock;
  server::StandIn server{clock};
  server::SimulatedNetwork network{server, clock};
  std::vector<SocketDatagram> heard;
  Connection hearing = server.Received.Connect([this](const SocketDatagram& datagram) { heard.push_back(datagram); });
  ServerConfigData authored;
  MemoryFiles files;
  LockableSecrets secrets;
  std::optional<OnlineGame> game;
};

}  // namespace morvane::services
