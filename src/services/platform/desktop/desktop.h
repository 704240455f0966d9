#pragma once
// What a desktop has to offer where a phone has its libraries.
#include "foundation/browser.h"
#include "services/platform/desktop/desktop_notifications.h"
#include "services/platform/desktop/house_ads.h"
#include "services/platform/desktop/stand_in_account.h"
#include "services/platform/device.h"

namespace morvane::services {

// The support desk is its web pages. Letters go by mail, so none ever waits here.
class HelpPages final : public SupportSdk {
 public:
  explicit HelpPages(Browser& browser) : browser_(browser) {}

  void Install(const std::string&, const std::string& domain, const std::string&) override { domain_ = domain; }
  void Login(const std::string&) override {}
  void Logout() override {}
  void SetLanguage(const std::string& code) override { language_ = code; }
  void OpenConversation(const std::string&) override { Open("contact"); }
  void ShowFAQs(const std::string&) override { Open("faq"); }
  void ShowFAQSection(const std::string& id, const std::string&) override { Open("section/" + id); }
  void ShowFAQ(const std::string& id, const std::string&) override { Open("faq/" + id); }
  int32_t GetUnreadMessageCount() const override { return 0; }
  void RequestUnreadMessageCount() override {}

 private:
  void Open(const std::string& page) { browser_.Open("https://" + domain_ + "/" + language_ + "/" + page); }

  Browser& browser_;
  std::string domain_, language_ = "en";
};

// There is no store to rate the game in: the question is ready at once, and shows nothing.
class NoReviews final : public ReviewSdk {
 public:
  void RequestReview(const std::string&, std::function<void()> ready) override { ready(); }
  void LaunchReviewFlow(const std::string&, std::function<void()> launched) override { launched(); }
};

// Nothing is sent anywhere, whatever the player allows.
class NoTracking final : public AttributionSdk, public AnalyticsSdk, public SocialSdk, public AdvertisingIdSdk {
 public:
  void Start(const Settings&) override {}
  std::string DeviceId() const override { return {}; }
  void SendPurchaseEvent(const std::string&, double, const std::string&) override {}
  void Initialize() override {}
  void TrackPurchase(const std::string&, const std::string&, double) override {}
  void TrackRewardedAdImpression(const TrackedAdRevenue&) override {}
  void ActivateApp() override {}
  bool IsAppInstalled() const override { return false; }
  void DetermineAdvertisingInfo(Answer answer) override { answer({.error = "A desktop has no advertising id."}); }
};

class Desktop {
 public:
  struct Settings {
    std::string account;               // who is signed in to a stand-in: "NAME", or "center:NAME" for the second kind
    std::function<void()> showWindow;  // from any thread; none when there is no window
    bool takesExamples = false;        // of addresses, see `Browser`
  };
  Desktop(Timer& timer, const Clock& clock, const Settings& settings);

  // Fills in the desktop's own libraries wherever `chosen` has none.
  Device Complete(Device chosen = {});

 private:
  DelayedCalls later_;

 public:
  Browser browser;
  HouseAds houseAds{later_};

 private:
  StandInGames games_;
  StandInGameCenter gameCenter_;
  DesktopNotifications notifications_;
  HelpPages helpPages_{browser};
  NoReviews reviews_;
  NoTracking tracking_;
  Connection everyFrame_;
};

}  // namespace morvane::services
