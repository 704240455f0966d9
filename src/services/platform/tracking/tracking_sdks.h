#pragma once
// What the game asks of the libraries that measure its marketing.
#include <functional>
#include <string>

#include "services/platform/tracking/tracking_hub.h"

namespace morvane::services {

// Finds out which advertisement has brought the player.
class AttributionSdk {
 public:
  struct Settings {
    int32_t logLevel = 0;
    std::string appGuid;
    bool retrievesAttribution = false;
    std::function<void(const std::string&)> onAttribution;
  };
  virtual ~AttributionSdk() = default;
  virtual void Start(const Settings& settings) = 0;
  virtual std::string DeviceId() const = 0;  // empty when it has none
  virtual void SendPurchaseEvent(const std::string& name, double price, const std::string& currency) = 0;
};

class AnalyticsSdk {
 public:
  virtual ~AnalyticsSdk() = default;
  virtual void Initialize() = 0;
  virtual void TrackPurchase(const std::string& productId, const std::string& currency, double price) = 0;
  virtual void TrackRewardedAdImpression(const TrackedAdRevenue& impression) = 0;
};

// Of the social network that hosts the game's community.
class SocialSdk {
 public:
  virtual ~SocialSdk() = default;
  virtual void ActivateApp() = 0;  // starts the library first, if need be
  virtual bool IsAppInstalled() const = 0;
};

struct AdvertisingInfo {
  bool trackingEnabled = false;
  std::string advertisingId;
  std::string error;
};

class AdvertisingIdSdk {
 public:
  using Answer = std::function<void(const AdvertisingInfo&)>;
  virtual ~AdvertisingIdSdk() = default;
  virtual void DetermineAdvertisingInfo(Answer answer) = 0;
};

}  // namespace morvane::services
