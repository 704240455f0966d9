#pragma once
// Videos that the player watches for a reward. This one never has any: a library that shows some takes its place.
#include <functional>
#include <string>

#include "foundation/base/one.h"

namespace morvane::services {

class RewardedAdsManager : public One<RewardedAdsManager> {
 public:
  virtual ~RewardedAdsManager() = default;
  virtual bool IsRewardedAdAvailable() const { return false; }
  // `done` hears whether it was watched to its reward, on the main thread.
  virtual void ShowRewardedAd(const std::string& /*placementId*/, std::function<void(bool isRewarded)> done) {
    done(false);
  }

  // For the studio: whether there was one when it was offered, and what became of the offer. The latency says how many
  // seconds the player waited for it.
  virtual void TrackAdAvailability(const std::string& /*placementId*/, bool /*isAvailable*/) {}
  virtual void TrackAdImpression(const std::string& /*placementId*/, bool /*wasViewed*/, float /*latency*/) {}
};

}  // namespace morvane::services
