// Rewards for videos, and for those who have paid to see none.
#include "../../services/platform/listening_device.h"
#include "foundation/ports.h"
#include "ui/controls/button.h"
#include "view_test.h"
#include "views/common/video_ads.h"

namespace morvane::views {
namespace {

struct Impressions final : Telemetry {
  void TrackAdImpression(std::string_view placement, TelemetryAdType, TelemetryAdImpressionResult result,
                         float latency) override {
    const bool wasViewed = result == TelemetryAdImpressionResult::Viewed;
    reports.push_back(fmt::format("{} {} {}", placement, wasViewed ? "viewed" : "dismissed", std::lround(latency)));
  }
  void TrackAdAvailability(std::string_view placement, bool) override { offered.emplace_back(placement); }
  std::vector<std::string> reports, offered;
};

struct VideosTest : ViewTest {
  VideosTest() { platform->ads.RegisterAdLibrary(videos); }
  void Offer() {
    Menu().PushScreen(Which<VideoAdMessageBox>("video_box"), {"bubble/cash", "A wisp has found something.", "320"},
                      [this](VideoAdResult result) { results.push_back(result); });
    Play(0.5f);
  }
  bool CanWatch() { return Part("video_box.adButton").Get<StatefulButton>()->State(); }
  std::vector<VideoAdResult> results;
  OneVideo videos;
  Impressions impressions;
};

TEST_F(VideosTest, CanBeWatchedWhenThereIsOne) {
  Begin();
  Offer();
  Shot("video_box_waiting");
  EXPECT_FALSE(CanWatch());
  Play(2.5f);
  videos.isReady = true;
  Play(0.1f);
  Shot("video_box");
  ASSERT_TRUE(CanWatch());
  Tap("video_box.adButton");
  videos.watching(false);  // closed before its end
  Play(0.5f);
  EXPECT_THAT(results, testing::IsEmpty());
  Tap("video_box.adButton");
  videos.watching(true);
  Play(0.5f);
  EXPECT_EQ(results, std::vector{VideoAdResult::Watched});
  EXPECT_THAT(impressions.reports, testing::ElementsAre("bubble/cash viewed 3"));
  EXPECT_THAT(impressions.offered, testing::ElementsAre("bubble/cash"));  // not the placement of its template
}

// A video that ends when its offer is gone rewards nobody.
TEST_F(VideosTest, LeavingTheOffer) {
  Begin();
  videos.isReady = true;
  Offer();
  Tap("video_box.adButton");
  PressBack();
  Play(0.5f);
  videos.watching(true);
  EXPECT_EQ(results, std::vector{VideoAdResult::Dismissed});
  EXPECT_THAT(impressions.reports, testing::ElementsAre("bubble/cash dismissed 0"));
}

}  // namespace
}  // namespace morvane::views
