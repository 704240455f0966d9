#pragma once
// Where the game tells what it has earned, and the tracking libraries tell under which ids they know this device.
#include <map>
#include <optional>
#include <string>

#include "foundation/base/signal.h"

namespace morvane::services {

struct TrackedPurchase {
  std::string productId;
  float price = 0;
  std::string currency;
};

struct TrackedAdRevenue {
  std::string adPlatform, network, adFormat, adUnit, currency;
  double revenue = 0;
};

class TrackingHub {
 public:
  std::optional<bool> userConsent;  // to analytics; without it no library starts

  void TrackIAPPurchase(const TrackedPurchase& purchase) const { IAPPurchased(purchase); }
  void TrackAdRevenue(const TrackedAdRevenue& revenue) const { AdRevenue(revenue); }
  Signal<const TrackedPurchase&> IAPPurchased;
  Signal<const TrackedAdRevenue&> AdRevenue;

  void SetMatchingId(const std::string& provider, const std::string& id) {
    const auto [known, isNew] = matchingIds_.try_emplace(provider, id);
    if (isNew || std::exchange(known->second, id) != id) NewMatchingId(provider, id);
  }
  std::map<std::string, std::string> GetMatchingIds() const { return matchingIds_; }
  Signal<const std::string&, const std::string&> NewMatchingId;  // provider and id

 private:
  std::map<std::string, std::string> matchingIds_;
};

}  // namespace morvane::services
