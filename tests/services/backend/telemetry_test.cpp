// What the game reports, and the log stream.
#include "connection_test.h"

namespace morvane::services {
namespace {

using testing::ContainsRegex;
using testing::HasSubstr;
using testing::Not;

struct TelemetryTest : ConnectionTest {
  TelemetryTest() { StartAndSync(); }
  TelemetryContext& telemetry() { return game->backend.telemetry; }
  // What has come since the last call.
  std::string Reports() {
    // The id goes right before its payload, so one expected text such as MV_1[{"type": checks both
    // the user and the start of the batch.
    std::string all;
    for (const TelemetryBatch& batch : Heard<TelemetryBatch>()) all += batch.mvid + batch.payload;
    heard.clear();
    return all;
  }
  // Plays until the first batch has come and drops it, so the seconds a test plays afterwards
  // count from a known moment.
  void Begin() {
    game->backend.StartTelemetry();
    ASSERT_TRUE(PlayUntil([this] { return !Heard<TelemetryBatch>().empty(); }));  // its timers have just begun anew
    heard.clear();
  }
};

TEST_F(TelemetryTest, EachReportHasItsFields) {
  Begin();
  TrackEvent("say \"hi\"");
  TrackButton("shop", 2);
  TrackNotification("idle");
  TrackRating(5);
  TrackHeatmapEvent("tap", "map", 0.5f, NAN);
  TrackMatchingId("provider", "id");
  TrackAdImpression("boost", TelemetryAdType::Rewarded, TelemetryAdImpressionResult::Dismissed, 1.5f);
  Play(0.25);
  const std::string reports = Reports();
  // Apart from the button's, each text includes both brackets of its batch, which shows that
  // events of different types do not share one. NAN is expected as 0, since JSON has no such
  // number. The button's text stops before the value of its click id, which is not checked.
  for (const char* batch :
       {R"(MV_1[{"type":"event_v2","name":"say \"hi\"","value":1}])",
        R"([{"type":"button_v3","name":"shop","count":2,"clickId":")", R"([{"type":"notification","id":"idle"}])",
        R"([{"type":"rating","stars":5}])", R"([{"type":"heatmap","eventType":"tap","context":"map","x":0.5,"y":0}])",
        R"([{"type":"matchingId","provider":"provider","matchingId":"id"}])",
        R"([{"type":"adImpression_v3","placement":"boost","latency":1.5,"adType":0,"result":1}])"}) {
    EXPECT_THAT(reports, HasSubstr(batch));
  }
}

// Without StartTelemetry nothing leaves in 40 seconds, and of 1000 events at most 500 are kept.
// After the call they go out with the id within 31 seconds.
TEST_F(TelemetryTest, EarlyEventsWaitForTheIdAndTheNextUpdate) {
  for (int i = 0; i < 1000; ++i) TrackEvent("early");
  Play(40);
  EXPECT_EQ(Reports(), "");
  EXPECT_LE(telemetry().WaitingCount(), 500);
  game->backend.StartTelemetry();
  Play(31);
  EXPECT_THAT(Reports(), HasSubstr(R"(MV_1[{"type":"event_v2","name":"early")"));
  EXPECT_EQ(telemetry().WaitingCount(), 0);
}

// Presses of the same name become one record with a count. An error metric is held back at 15,
// even over 6 seconds; one more makes 16, which goes out within a quarter of a second.
TEST_F(TelemetryTest, BurstsAreCounted) {
  Begin();
  for (int i = 0; i < 20; ++i) TrackDelayedButton("upgrade");
  TrackErrorMetric("oops", 15);
  Play(6);
  EXPECT_THAT(Reports(), AllOf(HasSubstr(R"("name":"upgrade","count":20)"), Not(HasSubstr("oops"))));
  TrackErrorMetric("oops");
  Play(0.25);
  EXPECT_THAT(Reports(), HasSubstr(R"({"type":"errorMetric","name":"oops","count":16})"));

  // Different names cannot be merged, so 1000 records must arrive. Each has one opening brace, so
  // counting braces counts records. The batches are counted first because Reports clears them.
  for (int i = 0; i < 1000; ++i) TrackDelayedButton("button " + std::to_string(i));
  Play(4);
  EXPECT_GT(Heard<TelemetryBatch>().size(), 3);
  EXPECT_EQ(std::ranges::count(Reports(), '{'), 1000);
}

TEST_F(TelemetryTest, TellsHowLongThingsLastAndHowVideosFare) {
  int statistics = 0;
  const Connection asked = telemetry().SystemStatisticsDue.Connect([&] { ++statistics; });
  Begin();
  telemetry().BeginSession();
  // Opening a scene ends the one before: boot lasts the 2 seconds until dungeon opens, dungeon the
  // 1 second until EndSession, and the session 2 + 1 = 3.
  telemetry().OnSceneOpened("boot");
  Play(2);
  telemetry().OnSceneOpened("dungeon");
  std::vector<float> latencies = {2.5f};
  telemetry().sources = {
      .openScreens =
          [] {
            return std::vector<OpenTime>{{"shop", "id", 4}};
          },
      .takeAdErrors =
          [] {
            return TelemetryContext::Counts{{"noFill", 3}};
          },
      .takeAdRequests =
          [] {
            return TelemetryContext::AdRequests{0, 1};
          },
      .takeAdLatencies = [&](TelemetryAdType) { return std::exchange(latencies, {}); },
  };
  for (const bool isAvailable : {true, true, false}) TrackAdAvailability("boost", isAvailable);
  Play(1);
  telemetry().EndSession();
  Play(0.25);
  const std::string reports = Reports();
  // Patterns, because the ids are not known beforehand. [^}]* cannot pass a closing brace, so a
  // match stays within one record.
  for (const char* pattern : {R"("scene":"boot","instanceId":"[-0-9a-f]{36}","duration":2})",
                              R"("scene":"dungeon","instanceId":"[^"]*","duration":1})", R"("fps_v2","fps":8})",
                              R"("sessionDuration_v2","sessionId":"[^"]+","duration":3})",
                              R"("screenDuration_v2","screen":"shop","instanceId":"id","duration":4})",
                              R"("name":"noFill","count":3)", R"("adFillRate","adType":0,[^}]*"success":0,"fail":1})",
                              R"("adAvailability","placement":"boost",[^}]*"available":2,"notAvailable":1})",
                              R"("adLatency","adType":0,[^}]*"latency":2.5})"}) {
    EXPECT_THAT(reports, ContainsRegex(pattern));
  }

  telemetry().BeginSession();
  EXPECT_EQ(statistics, 1);
  clock.Advance(24 * 3600);
  telemetry().BeginSession();
  EXPECT_EQ(statistics, 2);
}

TEST_F(TelemetryTest, PropertiesWaitTogetherWhileTheServerIsAway) {
  network.reach = server::SimulatedNetwork::Reach::Away;
  Start();
  // The last odd number is 99 and the last even one 100, so 100 changes to two keys shrink to one
  // message with two values.
  for (int i = 1; i <= 100; ++i) SyncUserProperties({{i % 2 ? "odd" : "even", std::to_string(i)}});
  network.reach = server::SimulatedNetwork::Reach::Answers;
  Play(20);
  ASSERT_EQ(Heard<SetProperties>().size(), 1);
  EXPECT_THAT(*ToJson(Heard<SetProperties>()[0]),
              HasSubstr(R"([{"key":"even","value":"100"},{"key":"odd","value":"99"}])"));
}

// A euro sign takes three bytes in UTF-8, so a limit counted in bytes would cut the text elsewhere
// than one counted in characters.
std::string Euros(int count) {
  std::string text;
  for (int i = 0; i < count; ++i) text += "€";
  return text;
}

TEST_F(TelemetryTest, TheCollectorKeepsTheLastLinesAndTheirFirstCharacters) {
  EngineLogCollector& logs = game->backend.logs;
  logs.Initialize();
  // With the error below this makes 2001 lines for 2000 places, so "0" falls out and "1" is the
  // oldest.
  for (int i = 0; i < 2000; ++i) LogPlain(LogSeverity::Warning, std::to_string(i));
  LogPlain(LogSeverity::Error, Euros(1500));
  const std::vector<LogEntry> entries = logs.Entries();
  ASSERT_EQ(entries.size(), 2000);
  EXPECT_EQ(*ToJson(entries.front()),
            R"({"ts":)" + std::to_string(ToUnixtime(clock.UtcNow())) + R"(,"ty":2,"log":"1","st":""})");
  EXPECT_EQ(entries.back().log, Euros(1000));
  EXPECT_EQ(log.Count(Euros(1500)), 1);
  EXPECT_EQ(entries.back().ty, 0);

  // LogPlain gets only the text and the same severity as above, which gave type 0. The 4 and the
  // stack therefore come from the exception being handled, so the call must stand inside the catch
  // block.
  try {
    throw std::runtime_error("lost");
  } catch (const std::exception& e) { LogPlain(LogSeverity::Error, e.what()); }
  EXPECT_EQ(logs.Entries().back().ty, 4);
  EXPECT_THAT(logs.Entries().back().st, testing::HasSubstr("services_tests"));
}

TEST_F(TelemetryTest, TheLogStreamDoesNotFeedItselfAndEnds) {
  LogStreamService& stream = game->backend.logStream;
  game->backend.logs.Initialize();
  for (int i = 0; i < 200; ++i) LogPlain(LogSeverity::Info, Euros(1000));
  server.Tell("logs start");
  Play(4.5);
  size_t lines = 0;
  for (const DeliverLogs& delivered : Heard<DeliverLogs>())
    lines += std::ranges::count(delivered.logs, Euros(1000), &LogEntry::log);
  EXPECT_EQ(lines, 200);
  EXPECT_LE(Heard<DeliverLogs>().size(), 26);
  Play(14 * 60);
  // If each delivery led to new lines to deliver, the number would keep growing. Allowed are 12 a
  // minute, so 26 + 168 = 194 in all.
  EXPECT_LE(Heard<DeliverLogs>().size(), 26 + 14 * 12);
  // After 4.5 + 840 = 844.5 seconds the stream still runs and after 904.5 it does not, so its time
  // runs out in between.
  EXPECT_TRUE(stream.IsStreaming());
  Play(60);
  EXPECT_FALSE(stream.IsStreaming());

  // A stream that ran out can be started again, and ends early when the server says stop or
  // refuses a delivery.
  for (const bool isRefused : {false, true}) {
    server.Tell("logs start");
    Play(1);
    EXPECT_TRUE(stream.IsStreaming());
    isRefused ? AnswerWith<DeliverLogs>(SocketDatagram::Error("no", 400)) : server.Tell("logs stop");
    Play(6);
    EXPECT_FALSE(stream.IsStreaming());
  }
}

}  // namespace
}  // namespace morvane::services
