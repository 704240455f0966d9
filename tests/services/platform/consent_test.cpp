// What the player allows, how it is stored, and that nothing is tracked without it.
#include "foundation/ports.h"
#include "foundation/storage/hashed_file.h"
#include "gamestate/transactions/purchases.h"
#include "platform_test.h"

namespace morvane::services {
namespace {

using namespace std::string_literals;

TEST_F(PlatformTest, ConsentIsStoredOnlyWhenItIsGiven) {
  // The player declined personal ads, so accepting them contradicts that. The throw leaves the
  // stored record as it was.
  Start().consent.areYouSurePersonalAds = Consent::FlowState::Decline;
  EXPECT_THROW(platform->consent.AcceptDSGVO(true, true, false), std::logic_error);
  EXPECT_EQ(LoadSecure(files, "dsgvo"), "\1"s + std::string(20, '\0'));
  platform->consent.AcceptDSGVO(false, true, true);
  EXPECT_EQ(LoadSecure(files, "dsgvo"),
            "\1\0\0\0"
            "\0\1\1\0\1"
            "\2\0\0\0"s +
                std::string(8, '\0'));
  EXPECT_TRUE(Start().consent.accepted);

  // What cannot be read counts as no answer, and stays until there is one.
  for (const std::string& record : {"\2\0\0\0"s + std::string(17, '\1'), "\1\0\0\0\1\1\1\1\1"s}) {
    // The first record has the right length of 21 bytes but starts with 2 instead of 1; the second
    // starts with 1 but has only 9 bytes. Both are full of ones, which must not pass for consent.
    ASSERT_TRUE(SaveSecure(files, "dsgvo", record));
    EXPECT_FALSE(Start().consent.accepted || platform->consent.acceptedAnalytics);
    EXPECT_EQ(LoadSecure(files, "dsgvo"), record);
  }
}

// The fixture is also the Telemetry that receives the matching ids.
struct TrackingTest : PlatformTest, Telemetry {
  void TrackMatchingId(std::string_view provider, std::string_view id) override { reports.Note("id", provider, id); }

  // Starts twice in one process, as after a restore; then something is bought and a video watched.
  void Play(bool personalAds, bool analytics) {
    Author();
    Start(libraries.Plugged()).consent.AcceptDSGVO(personalAds, analytics, true);
    for (int start = 0; start < 2; ++start) {
      platform->StartAds("MV_1", [] {});
      platform->StartTracking();
      platform->ReportMatchingIds();
    }
    Pass(0.1);
    NotifyAll(PremiumPurchaseTracked{"gems_80", 1.5f, "EUR"});
    const Connection view = desktop->houseAds.InterludeWanted.Connect([] {});
    platform->ads.ShowRewardedAd("", [](bool) {});
    platform->OnResume(false);
    platform->deviceId.RetrieveAdvertiserId([this](const AdvertisingInfo& info) { adId = info.advertisingId; });
  }
  ListeningTracking libraries;
  Listener reports;
  // Tells a callback that never ran from one that got an empty id.
  std::string adId = "no answer";
};

TEST_F(TrackingTest, PurchasesAndRevenueReachTheLibrariesOnce) {
  Play(true, true);
  // There were two starts, yet each library starts once and hears of the purchase once. The second
  // "social" comes from OnResume.
  EXPECT_THAT(libraries.calls,
              ElementsAre("attribution morvane", "analytics", "social", "attribution gems_80 1.5 EUR",
                          "analytics gems_80 EUR 1.5", "analytics house house interlude interlude USD 0", "social"));
  EXPECT_EQ(adId, "ad-id");
  // Play already reported device, and other comes twice, so the three calls add a single report.
  for (const char* id : {"device", "other", "other"}) platform->tracking.SetMatchingId("kochava", id);
  EXPECT_THAT(reports.calls, ElementsAre("id kochava device", "id kochava other"));
}

TEST_F(TrackingTest, WithoutAnalyticsNoLibraryHearsAnything) {
  // Personal ads are allowed here, so it is the missing analytics consent that silences the
  // libraries. The advertising id is still answered, but empty.
  Play(true, false);
  EXPECT_THAT(libraries.calls, IsEmpty());
  EXPECT_THAT(platform->tracking.GetMatchingIds(), IsEmpty());
  EXPECT_EQ(adId, "");
}

TEST_F(TrackingTest, TheAdvertisingIdNeedsBothConsents) {
  // Together with the tests above: both consents give ad-id, either one alone an empty id.
  Play(false, true);
  EXPECT_EQ(adId, "");
}

}  // namespace
}  // namespace morvane::services
