// What the support desk is told, and the question for a review.
#include "platform_test.h"

namespace morvane::services {
namespace {

TEST_F(PlatformTest, TheDeskKnowsWhoAsks) {
  Author();
  ListeningSupport sdk;
  SupportDesk& desk = Start({.support = &sdk}).support;
  desk.Login("a\"b", "");
  desk.ShowFAQ("7");
  for (const char* user : {"", "c", "c"}) desk.Login(user, "QRST-UVWX");
  desk.ShowConversation();
  LanguageManager languages(files, content, "de");
  for (int start = 0; start < 2; ++start) desk.Register(languages);
  languages.SetLanguage(SupportedLanguages::JA);
  EXPECT_THAT(
      sdk.calls,
      ElementsAre("Install morvane support.morvane.example {}", R"(Login {"userId":"a\"b"})", "FAQ 7 {}", "Logout",
                  R"(Login {"userId":"c"})",
                  R"(Conversation {"customIssueFields":{"mv_user_handle":{"type":"singleline","value":"QRST-UVWX"}}})",
                  "Language en", "Language en", "Language ja"));
}

TEST_F(PlatformTest, AReviewIsLaunchedOnceAndOnlyWhenReady) {
  ListeningReviews sdk;
  ReviewManager& reviews = Start({.review = &sdk}).reviews;
  const auto flow = reviews.PrepareReviewFlow();
  reviews.LaunchReviewFlow(flow);
  EXPECT_EQ(sdk.launched, 0);
  sdk.ready();
  reviews.LaunchReviewFlow(flow);
  reviews.LaunchReviewFlow(flow);
  EXPECT_EQ(sdk.launched, 1);
}

}  // namespace
}  // namespace morvane::services
