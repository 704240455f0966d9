#include "services/platform/ads/rewarded_ads.h"

#include <algorithm>

namespace morvane::services {

IMorvaneAdLibrary* RewardedAdsManager::FindReadyLibrary() const {
  if (isShowing_) return nullptr;
  const auto ready = std::ranges::find_if(adLibraries_, &IMorvaneAdLibrary::RewardedAdAvailable);
  return ready == adLibraries_.end() ? nullptr : *ready;
}

void RewardedAdsManager::ShowRewardedAd(const std::string& /*context*/, RewardCallback done) {
  IMorvaneAdLibrary* const library = FindReadyLibrary();
  if (!library) return done(false);
  isShowing_ = true;
  library->ShowRewardedAd([this, done = std::move(done)](bool isRewarded) {
    isShowing_ = false;
    lastAdTimestamp_ = clock_.UtcNow();
    done(isRewarded);
  });
}

void RewardedAdsManager::RegisterAdLibrary(IMorvaneAdLibrary& library) {
  if (std::ranges::count(adLibraries_, &library) > 0) return;
  adLibraries_.push_back(&library);
  std::ranges::stable_sort(adLibraries_, {}, &IMorvaneAdLibrary::GetPriority);
}

void RewardedAdsManager::SetUserId(const std::string& userId) {
  cachedUserId_ = userId;
  for (IMorvaneAdLibrary* library : adLibraries_) library->SetUserId(userId);
}

void RewardedAdsManager::Note(std::vector<AdLatencyInfo>& latencies, float seconds) const {
  constexpr size_t kMostKept = 10;
  if (latencies.size() < kMostKept) latencies.push_back({clock_.UtcNow(), seconds});
}

}  // namespace morvane::services
