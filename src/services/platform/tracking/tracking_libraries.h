#pragma once
// The libraries behind the tracking hub, and the advertising id. None is touched without the player's consent.
#include "foundation/base/one.h"
#include "services/platform/consent/consent.h"
#include "services/platform/library_base.h"
#include "services/platform/per_platform.h"
#include "services/platform/tracking/tracking_sdks.h"

namespace morvane::services {

struct AttributionConfig final : Asset {
  PerPlatform appGuid;
  void Serialize(Archive& ar) override { ar("appGuid", appGuid); }
};

class AttributionManager {
 public:
  AttributionManager(AttributionSdk& sdk, TrackingHub& hub, const AssetStore& content)
      : sdk_(sdk), hub_(hub), content_(content) {}
  void Initialize();

 private:
  AttributionSdk& sdk_;
  TrackingHub& hub_;
  const AssetStore& content_;
  Connection purchases_;
};

class AnalyticsManager {
 public:
  AnalyticsManager(AnalyticsSdk& sdk, TrackingHub& hub) : sdk_(sdk), hub_(hub) {}
  void Initialize();

 private:
  AnalyticsSdk& sdk_;
  TrackingHub& hub_;
  Connection purchases_, revenue_;
};

class SocialManager {
 public:
  SocialManager(SocialSdk& sdk, const TrackingHub& hub) : sdk_(sdk), hub_(hub) {}
  void Initialize();
  void OnResume();
  // The network's own app opens its pages where it is installed; elsewhere the browser does.
  const std::string& ChooseLink(const PerPlatform& link) const {
    return sdk_.IsAppInstalled() ? link.Here() : link.other;
  }

 private:
  SocialSdk& sdk_;
  const TrackingHub& hub_;
  bool initialized_ = false;
};

class DeviceIdManager : public One<DeviceIdManager> {
 public:
  DeviceIdManager(AdvertisingIdSdk& sdk, const Consent& consent) : sdk_(sdk), consent_(consent) {}
  // The id is empty unless the player has allowed both analytics and personal advertising.
  void RetrieveAdvertiserId(AdvertisingIdSdk::Answer answer);

 private:
  AdvertisingIdSdk& sdk_;
  const Consent& consent_;
};

}  // namespace morvane::services
