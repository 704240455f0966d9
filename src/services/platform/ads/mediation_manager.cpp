#include "services/platform/ads/mediation_manager.h"

#include <fmt/format.h>

#include "foundation/base/log.h"

namespace morvane::services {

static const Logger kLog("MediationManager");

static void CallAndClear(std::vector<Done>& callbacks) {
  for (const Done& done : std::exchange(callbacks, {})) done();
}

MediationManager::MediationManager(MediationSdk& sdk, RewardedAdsManager& hub, TrackingHub& tracking,
                                   const AssetStore& content, Timer& timer, const Clock& clock)
    : sdk_(sdk), hub_(hub), tracking_(tracking), content_(content), clock_(clock), later_(timer, clock) {}

// ---- the start

void MediationManager::InitAdLib(Done done) {
  hub_.RegisterAdLibrary(*this);
  if (state_ == State::Initialized) return done();
  initCallbacks_.push_back(std::move(done));
  if (state_ != State::None) return;
  kLog.Info("Initialize()");
  DataProcessingOptions limits;
  if (hub_.consent.doNotSell == true) limits.options = {"LDU"};
  sdk_.SetDataProcessingOptions(limits);
  state_ = State::Initializing;
  if (hub_.CachedUserId()) sdk_.SetUserId(*hub_.CachedUserId());
  sdk_.Initialize(Config().sdkKey, [this] { OnSdkInitialized(); });
}

void MediationManager::OnSdkInitialized() {
  kLog.Info("OnSDKInitialized()");
  state_ = State::Initialized;
  const AdConsent& consent = hub_.consent;
  if (consent.userConsent) sdk_.SetHasUserConsent(*consent.userConsent);
  if (consent.isAgeRestrictedUser) sdk_.SetIsAgeRestrictedUser(*consent.isAgeRestrictedUser);
  if (consent.doNotSell) sdk_.SetDoNotSell(*consent.doNotSell);
  if (hub_.CachedUserId()) sdk_.SetUserId(*hub_.CachedUserId());

  events_ = sdk_.Event.Connect([this](AdFormat format, const AdEvent& event) {
    if (format == AdFormat::Rewarded) OnRewardedEvent(event);
    if (format == AdFormat::Interstitial) OnInterstitialEvent(event);
  });
  rewarded_.adUnit = Config().rewardedAdUnit.Here();
  interstitial_.adUnit = Config().interstitialAdUnit.Here();
  banner_.adUnit = Config().bannerAdUnit.Here();
  for (Slot* slot : {&rewarded_, &interstitial_, &banner_}) {
    if (!slot->adUnit.empty()) Load(*slot);
  }
  CallAndClear(initCallbacks_);
}

// ---- loading

void MediationManager::Load(Slot& slot) {
  kLog.Info("loadAd()");
  slot.loadStart = clock_.SteadySeconds();
  sdk_.Load(slot.format, slot.adUnit);
}

void MediationManager::LoadLater(Slot& slot) {
  constexpr double kPause = 2;
  later_.After(kPause, [this, &slot] { Load(slot); });
}

std::optional<float> MediationManager::EndLoad(Slot& slot) {
  const std::optional<double> start = std::exchange(slot.loadStart, {});
  if (!start) return {};
  return static_cast<float>(clock_.SteadySeconds() - *start);
}

// ---- rewarded videos

void MediationManager::ShowRewardedAd(RewardCallback done) {
  ShowRewardedAdWithRevenue([done = std::move(done)](bool isRewarded, double) { done(isRewarded); });
}

void MediationManager::ShowRewardedAdWithRevenue(RevenueCallback done) {
  kLog.Info("ShowReardedAd()");
  if (rewarded_.adUnit.empty()) return done(false, 0);
  rewardReceived_ = false;
  rewardCallbacks_.push_back(std::move(done));
  sdk_.Show(AdFormat::Rewarded, rewarded_.adUnit);
}

void MediationManager::OnRewardedEvent(const AdEvent& event) {
  using enum AdEvent::Kind;
  const std::string& unit = event.adUnit;
  switch (event.kind) {
    case Loaded:
      if (const std::optional<float> seconds = EndLoad(rewarded_)) {
        hub_.MarkRewardedRequestStatus(true);
        hub_.NotifyRewardedLatency(*seconds);
      }
      return kLog.Info("onRewardedAdLoadedEvent() " + unit);
    case LoadFailed:
      if (EndLoad(rewarded_)) hub_.MarkRewardedRequestStatus(false);
      hub_.TrackAdError("Rewarded_Ad_Load_Failed");
      kLog.Warn("onRewardedAdLoadFailedEvent() " + unit + " " + event.text);
      return LoadLater(rewarded_);
    case Displayed: return kLog.Info("onRewardedAdDisplayedEvent() " + unit);
    case DisplayFailed:
      hub_.TrackAdError("Rewarded_Ad_Display_Failed");
      kLog.Warn("onRewardedAdFailedToDisplayEvent() " + unit + " " + event.text);
      LoadLater(rewarded_);
      return EndRewardedRequest(false, 0);
    case Clicked: return kLog.Info("onRewardedAdClickedEvent() " + unit);
    case RewardReceived:
      rewardReceived_ = true;
      return kLog.Info("onRewardedAdReceivedRewardEvent() " + unit + " " + event.text);
    case RevenuePaid:
      kLog.Info(fmt::format("AdRevenue: {} {} {}", unit, event.network, event.revenue));
      return tracking_.TrackAdRevenue({sdk_.Name(), event.network, unit, unit, "USD", event.revenue});
    case Hidden:
      kLog.Info("onRewardedAdHiddenEvent() " + unit);
      Load(rewarded_);
      return EndRewardedRequest(rewardReceived_, event.revenue);
  }
}

void MediationManager::EndRewardedRequest(bool isRewarded, double revenue) {
  for (const RevenueCallback& done : std::exchange(rewardCallbacks_, {})) done(isRewarded, revenue);
}

// ---- the other formats

void MediationManager::ShowInterstitialAd(Done done) {
  if (!InterstitialAdAvailable()) return done();
  interstitialCallbacks_.push_back(std::move(done));
  sdk_.Show(AdFormat::Interstitial, interstitial_.adUnit);
}

void MediationManager::OnInterstitialEvent(const AdEvent& event) {
  using enum AdEvent::Kind;
  switch (event.kind) {
    case Loaded:
      if (const std::optional<float> seconds = EndLoad(interstitial_)) hub_.NotifyInterstitialLatency(*seconds);
      return;
    case LoadFailed:
      kLog.Warn("onInterstitialLoadFailedEvent() " + event.adUnit + " " + event.text);
      return LoadLater(interstitial_);
    case DisplayFailed: LoadLater(interstitial_); return CallAndClear(interstitialCallbacks_);
    case Hidden: Load(interstitial_); return CallAndClear(interstitialCallbacks_);
    default: return;
  }
}

void MediationManager::ShowBanner() {
  if (SupportsBanner()) sdk_.Show(AdFormat::Banner, banner_.adUnit);
}

void MediationManager::HideBanner() {
  if (SupportsBanner()) sdk_.HideBanner(banner_.adUnit);
}

void MediationConfig::Serialize(Archive& ar) {
  ar("sdkKey", sdkKey);
  ar("appId", appId);
  ar("rewardedAdUnit", rewardedAdUnit);
  ar("interstitialAdUnit", interstitialAdUnit);
  ar("bannerAdUnit", bannerAdUnit);
}

}  // namespace morvane::services
