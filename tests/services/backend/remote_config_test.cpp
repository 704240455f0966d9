#include "connection_test.h"
#include "foundation/storage/base64.h"
#include "foundation/storage/binary_archive.h"

namespace morvane::services {
namespace {

using RemoteConfigTest = ConnectionTest;
using namespace std::string_literals;

TEST_F(RemoteConfigTest, ValuesAreExactlyTypedAndFollowTheGroup) {
  AssetStore content;
  const AssetClass classes[] = {AssetClassOf<ServerConfigData>("ServerConfigData")};
  content.AddClasses(classes);
  content.AddFile("values.yaml", R"(
class: ServerConfigData
values:
  price: 1
  other: 2
  factor: 2.0
  text: "5"
  frame: {start: {year: 2030}, end: {year: 2031}}
  sale: {timing: 2, interval: 7}
overrides: [{abGroup: A, values: {other: 20}}, {abGroup: B, values: {price: 10}}, {abGroup: B, values: {price: 11, own: true}}]
)");
  content.Read();
  ASSERT_THAT(content.problems.Lines(), testing::IsEmpty());
  server.config = *content.Find<ServerConfigData>("values");
  authored.configValues = {{"authored", {true}}};
  Start();
  EXPECT_EQ(RemoteValue("price", -1), -1);
  const uint32_t revision = RemoteRevision();
  Play(1);
  EXPECT_NE(RemoteRevision(), revision);
  EXPECT_EQ(ABGroup(), "B");
  EXPECT_EQ(RemoteValue("price", -1), 10);
  EXPECT_EQ(RemoteValue("other", -1), 2);
  EXPECT_TRUE(RemoteValue("own", false));
  EXPECT_EQ(RemoteValue("factor", -1), -1);
  EXPECT_EQ(RemoteValue("factor", 0.f), 2);
  EXPECT_EQ(RemoteValue("text", ""s), "5");
  EXPECT_EQ(RemoteValue("frame", MorvaneTimeframe()).end.year, 2031);
  EXPECT_EQ(RemoteValue("sale", MorvaneTiming()).interval, 7);
  EXPECT_FALSE(FindRemoteValue<MorvaneTimeframe>("sale"));
  EXPECT_FALSE(FindRemoteValue<bool>("authored"));
}

TEST_F(RemoteConfigTest, TheLastGoodOneHoldsWhileTheServerSendsNoBetter) {
  // Versions, one group "A" with 3 tickets, the integer "k" = 7, no overrides.
  const std::string bytes =
      "\1\0\0\0"
      "\1\0\0\0\1\0\0\0"
      "\1\0\0\0\1\1\0\0\0A\3\0\0\0"
      "\1\0\0\0\1\0\0\0"
      "\1\0\0\0\1\1\0\0\0k"
      "\1\0\0\0\1\0\0\0\7\0\0\0"
      "\0\0\0\0"s;
  const std::string hugeCount = bytes.substr(0, 8) + "\xff\xff\xff\x7f";
  for (const std::string& payload : {ToBase64(bytes), ToBase64(hugeCount), ToBase64("\2" + bytes.substr(1)), "?"s}) {
    AnswerWith<GetConfig>(SocketDatagram::Of(GetConfigResult{{.payload = payload}}));
    Start();
    Play(20);
    EXPECT_EQ(RemoteValue("k", 0), 7);
  }
  EXPECT_EQ(Heard<GetConfig>().size(), 4);
  EXPECT_EQ(log.Count("Catched Exception while deserializing Payload"), 3);
  EXPECT_EQ(log.Count("Could not deserialize ServerConfigData with streamVersion: 2"), 1);
}

TEST_F(RemoteConfigTest, PausesAfterSixFailures) {
  AnswerWith<GetConfig>(SocketDatagram::Error("no", 500), 6);
  Start();
  Play(400);
  EXPECT_EQ(Heard<GetConfig>().size(), 6);
  Play(20);
  EXPECT_TRUE(game->backend.remote.HasConfigLoaded());
}

TEST_F(RemoteConfigTest, GroupsAreDrawnByTheirTickets) {
  Start("");
  Random random(1);
  RemoteConfig& remote = game->backend.remote;
  EXPECT_EQ(remote.DrawABGroup(random), "<none>");
  for (const int32_t one : {1, 700'000'000}) {
    authored.activeABTests = {{"never", 0}, {"three", 3 * one}, {"less", -5}, {"one", one}};
    remote.Use(authored);
    std::map<std::string, int> drawn;
    for (int i = 0; i < 4000; ++i) ++drawn[remote.DrawABGroup(random)];
    EXPECT_EQ(drawn.size(), 2);
    EXPECT_NEAR(drawn["one"], 1000, 100);
  }
}

}  // namespace
}  // namespace morvane::services
