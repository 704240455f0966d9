// The hub of the videos, and the wrapper between it and a mediation library.
#include "platform_test.h"

namespace morvane::services {
namespace {

using enum AdEvent::Kind;

// Four of the five entries must each count as finished exactly once: no such class, no such
// function, done called twice, an exception. If Twice counted double, mixed would be 1 before slow
// is called.
TEST_F(PlatformTest, LibrariesThatAreMissingOrFailDoNotHoldUpTheStart) {
  Author(R"(class: LibraryInitializerFunctionsConfig
assets:
  mvlib_mixed_config:
    functions: [{className: Nobody, functionName: Init}, {className: A, functionName: Nothing},
                {className: A, functionName: Twice}, {className: A, functionName: Throws},
                {className: A, functionName: Slow}]
)");
  LibraryBase libraries(content);
  Done slow;
  libraries.Add("A", "Twice", [](Done done) { done(), done(); });
  libraries.Add("A", "Throws", [](Done) { throw std::runtime_error("broken"); });
  libraries.Add("A", "Slow", [&](Done done) { slow = done; });
  int empty = 0, mixed = 0;
  libraries.InitializeLibsByTag("Missing", [&] { ++empty; });
  libraries.InitializeLibsByTag("Mixed", [&] { ++mixed; });
  EXPECT_EQ(std::pair(empty, mixed), std::pair(1, 0));
  slow();
  EXPECT_EQ(mixed, 1);
}

TEST_F(PlatformTest, OneVideoPaysOneReward) {
  RewardedAdsManager& ads = Start().ads;
  std::vector<bool> answers;
  const auto ask = [&] { ads.ShowRewardedAd("", [&](bool isRewarded) { answers.push_back(isRewarded); }); };
  ask();
  // The lower number goes first: 0 before 5, although second is registered first.
  OneVideo second, first;
  second.priority = 5;
  for (OneVideo* library : {&second, &first}) {
    library->isReady = true;
    ads.RegisterAdLibrary(*library);
  }
  ask();
  EXPECT_FALSE(ads.IsRewardedAdAvailable());
  ask();
  ASSERT_TRUE(first.watching && !second.watching);
  first.watching(true);
  // The first ask found no library and the last one a video already running; both got false before
  // the one that paid.
  EXPECT_THAT(answers, ElementsAre(false, false, true));
  EXPECT_TRUE(ads.IsRewardedAdAvailable());
}

struct MediationTest : PlatformTest {
  MediationTest() {
    Author(R"(assets:
  mvlib_ads_config: {class: LibraryInitializerFunctionsConfig, functions: [{className: MediationManager, functionName: InitAdLib}]}
  mediation_config: {class: MediationConfig, sdkKey: key, rewardedAdUnit: video, interstitialAdUnit: break}
)");
    // sdk keeps its start open until a test calls started, so the tests begin with the library
    // still waiting.
    Start({.mediation = &sdk}).consent.AcceptDSGVO(false, true, true);
    platform->StartAds("MV_1", [this] { ++started; });
  }
  void Tell(AdEvent::Kind kind) { sdk.Event(AdFormat::Rewarded, {kind, "video"}); }
  ListeningMediation sdk;
  int started = 0;
};

TEST_F(MediationTest, StartsOnceWithTheConsent) {
  // Joins the start that StartAds began: there is one Initialize, but both callbacks run when it
  // ends.
  platform->mediation.InitAdLib([this] { ++started; });
  EXPECT_THAT(sdk.Take(), ElementsAre("Options LDU", "UserId MV_1", "Initialize key"));
  EXPECT_FALSE(platform->ads.IsRewardedAdAvailable() || started);
  sdk.started();
  EXPECT_EQ(started, 2);
  EXPECT_THAT(sdk.Take(), ElementsAre("Consent false", "AgeRestricted false", "DoNotSell true", "UserId MV_1",
                                      "Load video", "Load break"));
}

TEST_F(MediationTest, TriesAgainAndKeepsStatistics) {
  RewardedAdsManager& ads = platform->ads;
  sdk.started();
  sdk.Take();
  // The retry comes between 1.9 and 2.1 seconds after a failure, and a second failure does not
  // lengthen the wait.
  for (int i = 0; i < 2; ++i) {
    Tell(LoadFailed);
    Pass(1.9);
    EXPECT_THAT(sdk.Take(), IsEmpty());
    Pass(0.2);
    EXPECT_THAT(sdk.Take(), ElementsAre("Load video"));
  }
  // In each round the video takes 0.5 seconds to load, and Hidden leads to the next load. The
  // second Loaded must not count, or there would be 22 successes. Of the 11 latencies 10 are kept.
  for (int i = 0; i < 11; ++i) {
    Pass(0.5);
    Tell(Loaded);
    Tell(Loaded);  // nobody asked for this one
    Tell(Hidden);
  }
  EXPECT_EQ(std::pair(ads.RewardedRequestsFailed(), ads.RewardedRequestsSucceeded()), std::pair(2, 11));
  EXPECT_THAT(ads.GetErrors(), ElementsAre(testing::Pair("Rewarded_Ad_Load_Failed", 2)));
  const std::vector<AdLatencyInfo> latencies = ads.GetRewardedAdsLatency();
  ASSERT_EQ(latencies.size(), 10u);
  EXPECT_NEAR(latencies[0].duration, 0.5, 0.001);
  // Reading the errors and latencies above has emptied them.
  EXPECT_TRUE(ads.GetErrors().empty() && !ads.HasRewardedAdsLatency());
}

TEST_F(MediationTest, OnlyARewardBeforeTheEndCounts) {
  sdk.started();
  // A reward counts when it comes before Hidden. One that comes later changes nothing, as the
  // answer was already given and ElementsAre allows just one. A failed display takes back even a
  // reward already received.
  const std::pair<std::vector<AdEvent::Kind>, bool> cases[] = {
      {{Displayed, RewardReceived, Hidden}, true},
      {{Displayed, Hidden, RewardReceived}, false},
      {{Displayed, Hidden}, false},
      {{RewardReceived, DisplayFailed}, false},
  };
  for (const auto& [events, isRewarded] : cases) {
    std::vector<bool> answers;
    platform->ads.ShowRewardedAd("", [&](bool answer) { answers.push_back(answer); });
    for (const AdEvent::Kind event : events) Tell(event);
    EXPECT_THAT(answers, ElementsAre(isRewarded));
  }
}

}  // namespace
}  // namespace morvane::services
