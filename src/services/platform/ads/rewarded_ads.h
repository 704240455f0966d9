#pragma once
// Videos that the player watches for a reward. The game asks this hub, and the hub asks the libraries that have some.
//
//   if (ads.IsRewardedAdAvailable()) ads.ShowRewardedAd("bubble/cash", [](bool isRewarded) { ... });
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "foundation/base/one.h"
#include "foundation/time/clock.h"

namespace morvane::services {

// Hears whether the video was watched to its reward.
using RewardCallback = std::function<void(bool isRewarded)>;

class IMorvaneAdLibrary {
 public:
  virtual ~IMorvaneAdLibrary() = default;
  virtual bool RewardedAdAvailable() const = 0;
  virtual void ShowRewardedAd(RewardCallback done) = 0;
  virtual void SetUserId(const std::string& userId) = 0;
  virtual int32_t GetPriority() const = 0;  // the lowest is asked first
};

// What is not set is not told to a library. Only those that start afterwards see it.
struct AdConsent {
  std::optional<bool> userConsent;  // to personal advertising
  std::optional<bool> isAgeRestrictedUser;
  std::optional<bool> doNotSell;
};

struct AdLatencyInfo {
  DateTime time;
  float duration = 0;  // of a load, in seconds
};

class RewardedAdsManager : public One<RewardedAdsManager> {
 public:
  explicit RewardedAdsManager(const Clock& clock) : clock_(clock), lastAdTimestamp_(clock.UtcNow()) {}

  // One video pays one reward: while it runs no other is available, and whoever asks for one hears "no" at once.
  bool IsRewardedAdAvailable() const { return FindReadyLibrary(); }
  void ShowRewardedAd(const std::string& context, RewardCallback done);
  bool IsShowing() const { return isShowing_; }
  DateTime LastAdTimestamp() const { return lastAdTimestamp_; }  // when the last one ended

  // ---- for the libraries
  void RegisterAdLibrary(IMorvaneAdLibrary& library);  // which stays as long as videos are asked for
  void SetUserId(const std::string& userId);
  const std::optional<std::string>& CachedUserId() const { return cachedUserId_; }
  AdConsent consent;

  void TrackAdError(const std::string& id) { ++errors_[id]; }
  void MarkRewardedRequestStatus(bool hasLoaded) { ++(hasLoaded ? succeeded_ : failed_); }
  void NotifyRewardedLatency(float seconds) { Note(rewardedLatency_, seconds); }
  void NotifyInterstitialLatency(float seconds) { Note(interstitialLatency_, seconds); }

  // ---- for the telemetry: what has happened since it last asked
  std::map<std::string, int32_t> GetErrors() { return std::exchange(errors_, {}); }
  int32_t RewardedRequestsFailed() const { return failed_; }
  int32_t RewardedRequestsSucceeded() const { return succeeded_; }
  void ClearRewardedRequestStates() { failed_ = succeeded_ = 0; }
  bool HasRewardedAdsLatency() const { return !rewardedLatency_.empty(); }
  bool HasInterstitialLatency() const { return !interstitialLatency_.empty(); }
  std::vector<AdLatencyInfo> GetRewardedAdsLatency() { return std::exchange(rewardedLatency_, {}); }
  std::vector<AdLatencyInfo> GetInterstitialLatency() { return std::exchange(interstitialLatency_, {}); }

 private:
  IMorvaneAdLibrary* FindReadyLibrary() const;
  void Note(std::vector<AdLatencyInfo>& latencies, float seconds) const;

  const Clock& clock_;
  std::vector<IMorvaneAdLibrary*> adLibraries_;
  std::optional<std::string> cachedUserId_;
  bool isShowing_ = false;
  DateTime lastAdTimestamp_;
  std::map<std::string, int32_t> errors_;
  int32_t failed_ = 0, succeeded_ = 0;
  std::vector<AdLatencyInfo> rewardedLatency_, interstitialLatency_;
};

}  // namespace morvane::services
