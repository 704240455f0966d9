// What the whole game tells a server about itself.
#include <gmock/gmock.h>

#include "game_test.h"
#include "server/simulated_network.h"

namespace morvane::app {
namespace {

using testing::HasSubstr;

struct ReportsTest : GameTest, AdvertisingIdSdk {
  ~ReportsTest() override { game.reset(); }
  void DetermineAdvertisingInfo(Answer answer) override { answer({true, "advertising id"}); }

  // Answers all that the server has heard of it.
  std::string PlayAndLeave(bool allowsAnalytics) {
    std::string heard;
    const Connection hearing =
        standIn.Received.Connect([&](const SocketDatagram& datagram) { heard += *WriteDatagram(datagram); });
    game.emplace(
        clock, files, secrets,
        Game::Settings{
            .offScreen = true, .device = {.advertisingId = this}, .server = network.kUrl, .network = &network});
    game->platform.consent.acceptedAnalytics = allowsAnalytics;
    game->platform.ads.NotifyRewardedLatency(2.5f);
    game->platform.ads.MarkRewardedRequestStatus(false);
    Play(3);
    Open(ScreenLink::Settings);
    Play(29);
    Close();
    return heard;
  }

  server::StandIn standIn{clock};
  server::SimulatedNetwork network{standIn, clock};
};

TEST_F(ReportsTest, NothingOfTheFirstFramesIsLostAndTheAdvertisingIdNeedsConsent) {
  const std::string heard = PlayAndLeave(true);
  for (const char* words :
       {"sessionStart", "performance_mode", "deviceModel", R"("idfa","value":"advertising id")", R"(scene\":\"boot)",
        R"(scene\":\"dungeon_v2)", "screenDuration_v2", "adLatency", "adFillRate"}) {
    EXPECT_THAT(heard, HasSubstr(words));
  }
  EXPECT_THAT(PlayAndLeave(false), AllOf(HasSubstr("deviceModel"), Not(HasSubstr(R"("idfa")"))));
}

}  // namespace
}  // namespace morvane::app
