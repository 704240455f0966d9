/*
 * Plays the device's ad, tracking, support and review libraries for the tests. Most calls become
 * lines of text in a Listener base, which a test compares as a list and empties with Take. Where
 * the moment of an answer matters, the callback is kept in a public member and the test calls it;
 * other answers are given within the call. What becomes of a mediated video arrives as events that
 * the test raises itself.
 */
#pragma once
// Libraries that write down what they are asked, and answer when the test says so.
#include <fmt/format.h>

#include "services/platform/ads/rewarded_ads.h"
#include "services/platform/device.h"

namespace morvane::services {

struct Listener {
  std::vector<std::string> calls;
  // The fold appends the arguments from left to right, each after a space: Note("Load", "video")
  // gives "Load video". An empty argument still leaves its space.
  template <class... Args>
  void Note(std::string name, const Args&... args) {
    ((name += fmt::format(" {}", args)), ...);
    calls.push_back(name);
  }
  std::vector<std::string> Take() { return std::exchange(calls, {}); }
};

// A video that runs until the test calls `watching`.
struct OneVideo final : IMorvaneAdLibrary {
  bool RewardedAdAvailable() const override { return isReady; }
  void ShowRewardedAd(RewardCallback done) override { watching = std::move(done); }
  void SetUserId(const std::string&) override {}
  int32_t GetPriority() const override { return priority; }
  bool isReady = false;
  int32_t priority = 0;
  // Empty until ShowRewardedAd is called, so a test can also see from it which library was chosen.
  RewardCallback watching;
};

struct ListeningMediation final : MediationSdk, Listener {
  std::string Name() const override { return "mediator"; }
  // done is not called here, so the start stays open until the test calls started.
  void Initialize(const std::string& key, std::function<void()> done) override {
    Note("Initialize", key);
    started = std::move(done);
  }
  void SetUserId(const std::string& id) override { Note("UserId", id); }
  void SetHasUserConsent(bool has) override { Note("Consent", has); }
  void SetIsAgeRestrictedUser(bool is) override { Note("AgeRestricted", is); }
  void SetDoNotSell(bool is) override { Note("DoNotSell", is); }
  void SetDataProcessingOptions(const DataProcessingOptions& o) override {
    // Only the first option is noted, or "-" when there is none.
    Note("Options", o.options.empty() ? "-" : o.options.front());
  }
  void Load(AdFormat, const std::string& unit) override { Note("Load", unit); }
  // Ready at any time, so a test can show a video without first reporting it as loaded.
  bool IsReady(AdFormat, const std::string&) const override { return true; }
  void Show(AdFormat, const std::string& unit) override { Note("Show", unit); }
  void HideBanner(const std::string& unit) override { Note("Hide", unit); }
  void ShowMediationDebugger() override {}
  std::function<void()> started;
};

// One object is all four libraries, so their calls stand in one list and the order between them
// can be checked.
struct ListeningTracking final : AttributionSdk, AnalyticsSdk, SocialSdk, AdvertisingIdSdk, Listener {
  void Start(const Settings& settings) override { Note("attribution", settings.appGuid); }
  std::string DeviceId() const override { return "device"; }
  void SendPurchaseEvent(const std::string& name, double price, const std::string& currency) override {
    Note("attribution", name, price, currency);
  }
  void Initialize() override { Note("analytics"); }
  // Currency comes before price here, the other way round than in SendPurchaseEvent, and the notes
  // keep that order.
  void TrackPurchase(const std::string& id, const std::string& currency, double price) override {
    Note("analytics", id, currency, price);
  }
  void TrackRewardedAdImpression(const TrackedAdRevenue& r) override {
    Note("analytics", r.adPlatform, r.network, r.adFormat, r.adUnit, r.currency, r.revenue);
  }
  void ActivateApp() override { Note("social"); }
  bool IsAppInstalled() const override { return false; }
  void DetermineAdvertisingInfo(Answer answer) override { answer({true, "ad-id", ""}); }

  Device Plugged() { return {.attribution = this, .analytics = this, .social = this, .advertisingId = this}; }
};

struct ListeningSupport final : SupportSdk, Listener {
  void Install(const std::string& app, const std::string& domain, const std::string& json) override {
    Note("Install", app, domain, json);
  }
  void Login(const std::string& user) override { Note("Login", user); }
  void Logout() override { Note("Logout"); }
  void SetLanguage(const std::string& code) override { Note("Language", code); }
  void OpenConversation(const std::string& options) override { Note("Conversation", options); }
  void ShowFAQs(const std::string& options) override { Note("FAQs", options); }
  void ShowFAQSection(const std::string& id, const std::string& options) override { Note("Section", id, options); }
  void ShowFAQ(const std::string& id, const std::string& options) override { Note("FAQ", id, options); }
  int32_t GetUnreadMessageCount() const override { return letters; }
  // The signal carries no number; whoever hears it has to ask GetUnreadMessageCount, so a test
  // sets letters first.
  void RequestUnreadMessageCount() override { UnreadMessageCountChanged(); }
  int32_t letters = 0;
};

struct ListeningReviews final : ReviewSdk {
  void RequestReview(const std::string&, std::function<void()> done) override { ready = std::move(done); }
  void LaunchReviewFlow(const std::string&, std::function<void()> done) override {
    // Counted before done runs, so whatever done leads to already sees the new number.
    ++launched;
    done();
  }
  std::function<void()> ready;
  int launched = 0;
};

}  // namespace morvane::services
