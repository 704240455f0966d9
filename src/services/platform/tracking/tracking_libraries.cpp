#include "services/platform/tracking/tracking_libraries.h"

#include "foundation/base/log.h"

namespace morvane::services {

void AttributionManager::Initialize() {
  static const Logger kLog("AttributionManager");
  constexpr const char* kProvider = "kochava";  // as the server knows it
  if (hub_.userConsent != true) return;
  kLog.Info("Initializing attribution SDK");
  sdk_.Start({.logLevel = 3,
              .appGuid = LibraryConfig<AttributionConfig>(content_, "attribution_config").appGuid.Here(),
              .retrievesAttribution = true,
              .onAttribution = [](const std::string& text) { kLog.Info("Attribution: " + text); }});
  purchases_ = hub_.IAPPurchased.Connect([this](const TrackedPurchase& purchase) {
    sdk_.SendPurchaseEvent(purchase.productId, purchase.price, purchase.currency);
  });
  if (const std::string id = sdk_.DeviceId(); !id.empty()) hub_.SetMatchingId(kProvider, id);
}

void AnalyticsManager::Initialize() {
  if (hub_.userConsent != true) return;
  Logger("Analytics").Info("Initializing analytics SDK");
  sdk_.Initialize();
  purchases_ = hub_.IAPPurchased.Connect([this](const TrackedPurchase& purchase) {
    sdk_.TrackPurchase(purchase.productId, purchase.currency, purchase.price);
  });
  revenue_ = hub_.AdRevenue.Connect([this](const TrackedAdRevenue& paid) { sdk_.TrackRewardedAdImpression(paid); });
}

void SocialManager::Initialize() {
  if (hub_.userConsent != true) return;
  Logger("Social").Info("Initializing social SDK");
  initialized_ = true;
  sdk_.ActivateApp();
}

void SocialManager::OnResume() {
  if (initialized_) sdk_.ActivateApp();
}

void DeviceIdManager::RetrieveAdvertiserId(AdvertisingIdSdk::Answer answer) {
  if (!consent_.acceptedAnalytics || !consent_.acceptedPersonalAds) return answer({.error = "No consent."});
  sdk_.DetermineAdvertisingInfo([answer = std::move(answer)](const AdvertisingInfo& info) {
    // The log may be streamed, so the id itself stays out of it.
    Logger("DeviceIdManager").Info("Received Advertiser response: " + (info.error.empty() ? "ok" : info.error));
    answer(info);
  });
}

}  // namespace morvane::services
