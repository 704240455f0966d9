#include "services/platform/platform_services.h"

#include "foundation/base/log.h"
#include "foundation/ports.h"
#include "gamestate/transactions/purchases.h"

namespace morvane::services {

template <class Library>
static InitializerFunction AtOnce(Library& library) {
  return [&library](const Done& done) {
    library.Initialize();
    done();
  };
}

PlatformServices::PlatformServices(const Device& device, const AssetStore& content, Files& files, const Clock& clock,
                                   Timer& timer, Random& random, GlobalEventBus& bus)
    : consent(files),
      deviceId(*device.advertisingId, consent),
      social(*device.social, tracking),
      ads(clock),
      mediation(*device.mediation, ads, tracking, content, timer, clock),
      games(*device.games, files, content),
      gamesLink(games),
      gameCenterLink(*device.gameCenter),
      notifications(*device.notifications, files, clock),
      support(*device.support, content),
      reviews(*device.review, clock, random),
      attribution_(*device.attribution, tracking, content),
      analytics_(*device.analytics, tracking),
      libraries_(content) {
  libraries_.Add("MediationManager", "InitAdLib", [this](Done done) { mediation.InitAdLib(std::move(done)); });
  libraries_.Add("AttributionManager", "InitTrackingLib", AtOnce(attribution_));
  libraries_.Add("AnalyticsManager", "InitTrackingLib", AtOnce(analytics_));
  libraries_.Add("SocialManager", "InitTrackingLib", AtOnce(social));
  purchases_ = bus.Listen<PremiumPurchaseTracked>([this](const PremiumPurchaseTracked& purchase) {
    tracking.TrackIAPPurchase({purchase.productId, purchase.price, purchase.currency});
  });
}

void PlatformServices::StartAds(const std::string& installId, Done done) {
  if (std::exchange(rewardedAdsDone_, true)) return done();
  ads.SetUserId(installId);
  ads.consent = {.userConsent = consent.acceptedPersonalAds,
                 .isAgeRestrictedUser = !consent.acceptedAge,
                 .doNotSell = !consent.acceptedPersonalAds};
  libraries_.InitializeLibsByTag("Ads", std::move(done));
}

void PlatformServices::SignIn(AccountDirectory& accounts, bool isFirstStart, Done done) {
  gameCenterLink.Initialize(accounts);
  gamesLink.Initialize(accounts, isFirstStart, std::move(done));
}

void PlatformServices::StartTracking() {
  if (std::exchange(trackingHubDone_, true)) return;
  tracking.userConsent = consent.acceptedAnalytics;
  libraries_.InitializeLibsByTag("Tracking", [] {});
}

static void Report(const std::string& how, const std::string& provider, const std::string& id) {
  TrackMatchingId(provider, id);
  LogPlain(LogSeverity::Info, how + provider + " " + id);
}

void PlatformServices::ReportMatchingIds() {
  if (matchingIds_) return;
  matchingIds_ = tracking.NewMatchingId.Connect(std::bind_front(Report, "Received Matching ID: "));
  for (const auto& [provider, id] : tracking.GetMatchingIds()) Report("Found Tracking ID: ", provider, id);
}

void PlatformServices::NoteReturn() {
  notifications.CancelAllNotifications();
  if (const auto name = notifications.TryGetLastClickedNotificationName()) TrackNotification(*name);
}

void PlatformServices::OnResume(bool wasErrand) {
  NoteReturn();
  support.RequestUnreadMessageCount();
  social.OnResume();
  if (!wasErrand) gamesLink.OnResume();
}

}  // namespace morvane::services
