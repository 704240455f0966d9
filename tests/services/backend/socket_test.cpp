// The socket by itself, with the test in the place of the server.
#include "connection_test.h"
#include "services/backend/socket/address.h"

namespace morvane::services {
namespace {

using testing::DoubleNear;
using testing::ElementsAre;
using testing::Pointwise;

struct SocketTest : testing::Test, Network, AuthTokenProvider {
  struct Line final : Transport {
    explicit Line(SocketTest& owner) : test(owner), isRefused(test.refusals-- > 0) {}
    bool IsOpen() const override { return !isRefused; }
    std::optional<std::string> Failure() const override { return isRefused ? std::optional("refused") : std::nullopt; }
    void Send(std::string text) override {
      test.sent.push_back(std::move(text));
      test.sentAt.push_back(test.clock.SteadySeconds());
    }
    std::optional<std::string> Receive() override {
      if (test.incoming.empty()) return {};
      std::string text = std::move(test.incoming.front());
      test.incoming.pop_front();
      return text;
    }
    SocketTest& test;
    const bool isRefused;
  };
  std::unique_ptr<Transport> Connect(const std::string&) override { return std::make_unique<Line>(*this); }
  std::launch HowToReadLongMessages() const override { return std::launch::deferred; }
  bool HasAuthToken() override { return !token.empty(); }
  const std::string& AuthToken() override { return token; }
  void NotifyExpiredToken() override { events.push_back("expired"); }

  SocketTest() {
    socket.SetSocketURL("ws://localhost/live");
    socket.SetAuthTokenProvider(this);
  }
  void Play(double seconds) {
    for (; seconds > 0; seconds -= 0.125) {
      clock.Advance(0.125);
      socket.Step();
    }
  }
  template <class T>
  void Ask(T fields, std::string otherToken = {}) {
    const auto note = [this](const SocketDatagram& reply) {
      events.push_back(reply.IsError() ? reply.errorText : reply.subType);
    };
    request = socket.QueueDatagram(std::move(fields), note, std::move(otherToken));
    Play(0.125);
  }
  void Answer(SocketDatagram reply) {
    reply.datagramId = ReadDatagram(sent.back())->datagramId;
    Get(*WriteDatagram(reply));
  }
  void Get(std::string text) {
    incoming.push_back(std::move(text));
    Play(0.125);
  }
  // The seconds between two texts that were sent and are no pings.
  std::vector<double> Gaps() const {
    std::vector<double> times, gaps;
    for (size_t i = 0; i < sent.size(); ++i) {
      if (!ReadDatagram(sent[i])->As<Ping>()) times.push_back(sentAt[i]);
    }
    for (size_t i = 1; i < times.size(); ++i) gaps.push_back(times[i] - times[i - 1]);
    return gaps;
  }

  HeardLog log;
  ManualClock clock;
  int refusals = 0;
  std::string token;
  std::vector<std::string> sent, events;
  std::vector<double> sentAt;
  std::deque<std::string> incoming;
  SocketService socket{*this, clock};
  Connection opened = socket.NewConnection.Connect([this] { ++connections; });
  int connections = 0;
  RequestHandle request;
};

TEST_F(SocketTest, WritesTheFieldsInTheirOrderOnceThereIsAToken) {
  Ask(GetUserPartition{"inventory"});
  Play(6);
  token = "t\xff";
  Play(3);
  EXPECT_TRUE(sent.empty());
  EXPECT_EQ(connections, 0);
  Play(2);
  EXPECT_THAT(sent, ElementsAre(R"({"datagramId":0,"type":"gameDB","subType":"getUserPartition","errorText":"",)"
                                R"("errorCode":-1,"authToken":"t?","partitionId":"inventory","userId":""})"));
}

TEST_F(SocketTest, SendsSixTimesAndThenGivesUp) {
  Ask(GetConfig{});
  while (request.IsRunning()) Get(R"({"type":"pong"})");
  EXPECT_THAT(Gaps(), Pointwise(DoubleNear(0.3), std::vector<double>{35, 40, 45, 50, 55}));
  EXPECT_NEAR(clock.SteadySeconds(), 255, 2);
  EXPECT_THAT(events, ElementsAre("Timed out."));
}

TEST_F(SocketTest, AsksABusyServerAgainWithoutLimit) {
  Ask(GetConfig{});
  for (size_t i = 1; i <= 20; ++i) {
    Answer(SocketDatagram::Error("busy", 504));
    for (int frames = 0; sent.size() == i && frames < 1000; ++frames) Play(0.125);
  }
  std::vector<double> expected = {5, 10, 15, 20, 25};
  expected.resize(20, 30);
  EXPECT_THAT(Gaps(), Pointwise(DoubleNear(0.3), expected));
  EXPECT_TRUE(events.empty());
}

TEST_F(SocketTest, ErrorsDelayTheirKindUntilAGoodReply) {
  for (const bool isGood : {false, false, false, true, true}) {
    const size_t before = sent.size();
    Ask(GetConfig{});
    for (int frames = 0; sent.size() == before && frames < 1000; ++frames) Play(0.125);
    Answer(isGood ? SocketDatagram::Of(GetConfigResult{}) : SocketDatagram::Error("no", 500));
  }
  EXPECT_THAT(Gaps(), Pointwise(DoubleNear(0.3), std::vector<double>{5, 10, 15, 0}));
}

TEST_F(SocketTest, OnlyARefusalOfOurOwnTokenDropsIt) {
  token = "ours";
  Ask(GetUserPartition{}, "theirs");
  Answer(SocketDatagram::Error("first", 401));
  Ask(LoginPassword{"other", "secret"});
  Answer(SocketDatagram::Error("second", 401));
  Ask(GetLastTransactionId{});
  Answer(SocketDatagram::Error("third", 401));
  EXPECT_THAT(events, ElementsAre("first", "second", "expired", "third"));
}

TEST_F(SocketTest, SubscribersHearAReplyAfterItsCallbackWhateverThatDoes) {
  const Connection subscriber = socket.AddDatagramCallback<Pong>([this](const Pong&) { events.push_back("heard"); });
  request = socket.QueueDatagram(Ping{}, [this](const SocketDatagram&) {
    events.push_back("answered");
    request = socket.QueueDatagram(Ping{}, [this](const SocketDatagram&) { events.push_back("cancelled"); });
    throw std::runtime_error("ouch");
  });
  Play(0.125);
  Answer(SocketDatagram::Of(Pong{}));
  request.CancelRequest();
  Answer(SocketDatagram::Of(Pong{}));
  EXPECT_THAT(events, ElementsAre("answered", "heard", "heard"));
  EXPECT_EQ(log.Count("Catched exception in callback for datagram: ping:: ouch"), 1);
}

TEST_F(SocketTest, JoinsChunksInAnyOrderAndIgnoresBadOnes) {
  Ask(GetConfig{});
  const std::string whole = R"({"datagramId":0,"type":"serverConfig","subType":"getConfigResult"})";
  const ChunkedData chunks[] = {
      {"a", 1, 2, whole.substr(20)}, {"a", 1, 2, "again"}, {"a", 2, 2, "beyond"}, {"a", -1, 2, "before"},
      {"a", 0, 3, "other length"},   {"b", 0, INT32_MAX},  {"c", 0, 0},
  };
  for (const ChunkedData& chunk : chunks) Answer(SocketDatagram::Of(chunk));  // with the id of the request
  EXPECT_TRUE(events.empty());
  Answer(SocketDatagram::Of(ChunkedData{"a", 0, 2, whole.substr(0, 20)}));
  EXPECT_THAT(events, ElementsAre("getConfigResult"));
}

TEST_F(SocketTest, PingsASilentServerAndThenConnectsAnew) {
  socket.QueueFireAndForgetDatagram(TelemetryBatch{});
  Play(61);
  ASSERT_TRUE(ReadDatagram(sent.back())->As<Ping>());
  Answer(SocketDatagram::Of(Pong{}));
  Play(79);
  EXPECT_EQ(sent.size(), 3);
  EXPECT_EQ(connections, 1);
  Play(2);
  EXPECT_EQ(connections, 2);
}

TEST_F(SocketTest, WhatWaitsGoesOutWhenAConnectionStandsAtLast) {
  refusals = 2;
  Ask(LoginPassword{});
  Play(12);
  EXPECT_THAT(sentAt, ElementsAre(DoubleNear(10.4, 0.3)));
  EXPECT_EQ(log.Count("Forcing Connection recovery in 5 sec..."), 2);
}

TEST_F(SocketTest, NothingPilesUpWhileTheServerIsAway) {
  refusals = INT_MAX;
  Ask(GetConfig{});
  for (int second = 1; second <= 600; ++second) {
    socket.QueueFireAndForgetDatagram(TelemetryBatch{});
    Play(1);
    ASSERT_LE(socket.PendingCount(), 32);
    if (second == 300) { EXPECT_THAT(events, ElementsAre("Timed out.")); }
  }
}

TEST_F(SocketTest, RefusesAtOnceWhatIsTooLong) {
  Ask(GetConfig{});
  const size_t room = kLongestDatagram - sent.at(0).size();
  Ask(GetConfig{std::string(room, 'x')});
  Ask(GetConfig{std::string(room + 1, 'x')});
  EXPECT_EQ(sent.size(), 2);
  EXPECT_THAT(events, ElementsAre(kTooLong));
}

TEST_F(SocketTest, NoSecretReachesTheLog) {
  token = "ticket";
  Ask(LoginPassword{"user", "hunter2"});
  Get(R"({"datagramId":0,"type":"auth","subType":"registerResult","password":"hunter2)");
  Get(R"({"password":"hunter2"})");
  Get(R"({"type":"hunter2"})");
  Ask(GetLastTransactionId{});
  Answer(SocketDatagram::Error("bad ticket\nor hunter2", 400));
  EXPECT_EQ(log.Count("Couldn't deserialize") + log.Count("Got unexpected") + log.Count("Couldn't find datagram"), 3);
  EXPECT_EQ(log.Count("hunter2") + log.Count("ticket"), 0);
  EXPECT_THAT(events, ElementsAre("bad *** or ***"));
}

TEST_F(SocketTest, AFloodIsSpreadOverFrames) {
  Ask(GetConfig{});
  incoming.assign(1000, R"({"type":"pong"})");
  Play(0.125);
  EXPECT_GT(incoming.size(), 900);
}

TEST_F(SocketTest, APasswordGoesOnlyWhereItIsSafe) {
  for (const char* url :
       {"wss://example.org", "wss://example.org:8443/a/live", "ws://127.0.0.1:7420/live", "ws://[::1]:1"}) {
    EXPECT_TRUE(Address::Parse(url)) << url;
  }
  for (const char* url :
       {"ws://example.org", "ws://127.0.0.1.example.org", "ws://localhost@example.org", "http://localhost", "wss://",
        "wss://host:port", "ws://localhost:99999", "ws://localhost:0", "wss://host/a\r\nb"}) {
    EXPECT_FALSE(Address::Parse(url)) << url;
  }
  socket.SetSocketURL("ws://example.org/live");
  Ask(LoginPassword{});
  Play(100);
  EXPECT_TRUE(sent.empty());
  EXPECT_EQ(log.Count("[ERR]"), 1);
}

}  // namespace
}  // namespace morvane::services
