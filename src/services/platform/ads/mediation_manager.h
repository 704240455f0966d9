#pragma once
// The ad library of the game: starts the mediation library with the player's consent, always keeps one ad of each
// format loaded, and tells the hubs what happens.
#include "services/platform/ads/mediation_sdk.h"
#include "services/platform/ads/rewarded_ads.h"
#include "services/platform/delayed_calls.h"
#include "services/platform/library_base.h"
#include "services/platform/per_platform.h"
#include "services/platform/tracking/tracking_hub.h"

namespace morvane::services {

// A format without an ad unit is never loaded.
struct MediationConfig final : Asset {
  std::string sdkKey;
  PerPlatform appId, rewardedAdUnit, interstitialAdUnit, bannerAdUnit;
  void Serialize(Archive& ar) override;
};

class MediationManager final : public IMorvaneAdLibrary {
 public:
  using RevenueCallback = std::function<void(bool isRewarded, double revenue)>;

  MediationManager(MediationSdk& sdk, RewardedAdsManager& hub, TrackingHub& tracking, const AssetStore& content,
                   Timer& timer, const Clock& clock);

  void InitAdLib(Done done);

  bool RewardedAdAvailable() const override { return IsReady(rewarded_); }
  void ShowRewardedAd(RewardCallback done) override;
  void SetUserId(const std::string& userId) override { sdk_.SetUserId(userId); }
  int32_t GetPriority() const override { return 10; }

  void ShowRewardedAdWithRevenue(RevenueCallback done);
  bool InterstitialAdAvailable() const { return IsReady(interstitial_); }
  void ShowInterstitialAd(Done done);
  bool SupportsBanner() const { return !banner_.adUnit.empty(); }
  void ShowBanner();
  void HideBanner();
  void ShowMediationDebugger() { sdk_.ShowMediationDebugger(); }

 private:
  enum class State { None, Initializing, Initialized };
  struct Slot {
    AdFormat format;
    std::string adUnit = {};               // empty until the library has started
    std::optional<double> loadStart = {};  // while it loads
  };

  void OnSdkInitialized();
  bool IsReady(const Slot& slot) const { return !slot.adUnit.empty() && sdk_.IsReady(slot.format, slot.adUnit); }
  void Load(Slot& slot);
  void LoadLater(Slot& slot);
  std::optional<float> EndLoad(Slot& slot);  // how long it took; none when nobody had asked for it
  void OnRewardedEvent(const AdEvent& event);
  void OnInterstitialEvent(const AdEvent& event);
  void EndRewardedRequest(bool isRewarded, double revenue);
  const MediationConfig& Config() const { return LibraryConfig<MediationConfig>(content_, "mediation_config"); }

  MediationSdk& sdk_;
  RewardedAdsManager& hub_;
  TrackingHub& tracking_;
  const AssetStore& content_;
  const Clock& clock_;
  DelayedCalls later_;
  State state_ = State::None;
  Slot rewarded_{AdFormat::Rewarded}, interstitial_{AdFormat::Interstitial}, banner_{AdFormat::Banner};
  bool rewardReceived_ = false;
  std::vector<Done> initCallbacks_, interstitialCallbacks_;
  std::vector<RevenueCallback> rewardCallbacks_;
  Connection events_;
};

}  // namespace morvane::services
