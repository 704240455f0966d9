#include "views/common/video_ads.h"

#include "engine/scene/scene_object.h"
#include "foundation/ports.h"
#include "foundation/time/clock.h"
#include "foundation/time/session.h"
#include "rules/shop/videos/video_boosts.h"
#include "services/platform/ads/rewarded_ads.h"
#include "ui/controls/button.h"
#include "views/common/refusals.h"
#include "views/common/screen_links.h"

namespace morvane::views {

// ---- the button

static bool HasVideo() { return RewardedAdsManager::Instance()->IsRewardedAdAvailable(); }

bool VideoAdButton::HasNoAds() { return GameRules::Instance() && Rules().boosts.HasBoost(PremiumBoostType::NoAds); }

bool VideoAdButton::IsReady() { return HasNoAds() || HasVideo(); }

void VideoAdButton::Awake() {
  Listen(adButton_->Clicked, [this] { Play(); });
}

void VideoAdButton::OnEnable() {
  shownAt_ = Clock::Instance()->SteadySeconds();
  availableAt_.reset();
  isAnnounced_ = false;
  ShowState();
}

void VideoAdButton::Update() {
  if (!std::exchange(isAnnounced_, true)) TrackAdAvailability(placementId_, HasVideo());
  ShowState();
}

void VideoAdButton::ShowState() {
  if (!availableAt_ && HasVideo()) availableAt_ = Clock::Instance()->SteadySeconds();
  const bool isFree = HasNoAds(), isReady = IsReady();
  adButton_->SetState(isReady && canBeUsed_);
  glowObject_->SetActive(isReady && canBeUsed_);
  loadingSpinner_->SetActive(!isReady);
  adsIcon_->SetActive(!isFree);
  watchVideoAdText_->SetActive(!isFree && isReady);
  noAdsIcon_->SetActive(isFree);
  watchVideoNoAdText_->SetActive(isFree);
}

void VideoAdButton::Play() {
  if (HasNoAds()) return OnAdResult();
  if (!HasVideo()) return;
  if (IdleRewardManager* idleReward = IdleRewardManager::Instance()) idleReward->BlockIdleReward();
  RewardedAdsManager::Instance()->ShowRewardedAd(placementId_, [button = Ref<VideoAdButton>(this)](bool isRewarded) {
    if (IdleRewardManager* idleReward = IdleRewardManager::Instance()) idleReward->UnblockIdleReward();
    if (button && isRewarded) button->OnWatched();
  });
}

void VideoAdButton::OnWatched() {
  TrackAdImpression(placementId_, TelemetryAdType::Rewarded, TelemetryAdImpressionResult::Viewed, GetLatency());
  wasWatched_ = true;
  OnAdResult();
}

void VideoAdButton::OnDisable() {
  if (wasWatched_ || HasNoAds() || !tracksDismissal_) return;
  TrackAdImpression(placementId_, TelemetryAdType::Rewarded, TelemetryAdImpressionResult::Dismissed, GetLatency());
}

// How long the player waited for a video.
float VideoAdButton::GetLatency() const {
  return static_cast<float>(availableAt_.value_or(Clock::Instance()->SteadySeconds()) - shownAt_);
}

void VideoAdButton::Serialize(Archive& ar) {
  ar("placementId", placementId_);
  ar("adButton", adButton_);
  ar("loadingSpinner", loadingSpinner_);
  ar("glowObject", glowObject_);
  ar("adsIcon", adsIcon_);
  ar("watchVideoAdText", watchVideoAdText_);
  ar("noAdsIcon", noAdsIcon_);
  ar("watchVideoNoAdText", watchVideoNoAdText_);
}

// ---- the box

void VideoAdMessageBox::OnShow(bool firstTime) {
  if (!firstTime) return;
  if (!config.overridePlacementId.empty()) videoAdButton_->SetPlacementId(config.overridePlacementId);
  if (descText_) descText_->SetText(config.descValue);
  if (noAdsDescText_) noAdsDescText_->SetText(config.descValue);
  valueText_->SetText(config.valueText);
  Listen(videoAdButton_->OnAdResult, [this] { Close(VideoAdResult::Watched); });
  Listen(cancelButton_->Clicked, [this] { Close(VideoAdResult::Dismissed); });
}

// The banner in the box sells a game without videos: the player may have bought that meanwhile.
void VideoAdMessageBox::Update() {
  const bool isFree = VideoAdButton::HasNoAds();
  if (descText_) descText_->Object().SetActive(!isFree);
  if (noAdsDescText_) noAdsDescText_->Object().SetActive(isFree);
}

void VideoAdMessageBox::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar.Optional("descText", descText_);
  ar.Optional("noAdsDescText", noAdsDescText_);
  ar("valueText", valueText_);
  ar("videoAdButton", videoAdButton_);
  ar("cancelButton", cancelButton_);
}

// ---- the card

void VideoAdSimpleBoostCard::Awake() {
  if (!Rules().boosts.Config().GetTimesAdBoostConfig(globalBoostType_)) return Object().SetActive(false);
  Listen(button_->OnAdResult, [type = globalBoostType_] {
    RetryUntilStored([type] { return ExtendBoost(Rules(), type, BoostPlace::Card); }, [] {});
  });
}

void VideoAdSimpleBoostCard::Update() {
  const BoostManager& boosts = Rules().boosts;
  const bool isActive = boosts.IsActive(globalBoostType_);
  activeContainer_->SetActive(isActive);
  inActiveContainer_->SetActive(!isActive);
  durationText_->Show(boosts.GetDuration(globalBoostType_), Countdown::Form::Clock);
  button_->SetDismissTrackingActive(!isActive);
}

void VideoAdSimpleBoostCard::Serialize(Archive& ar) {
  ar("globalBoostType", globalBoostType_);
  ar("activeContainer", activeContainer_);
  ar("inActiveContainer", inActiveContainer_);
  ar("button", button_);
  ar("durationText", durationText_);
}

// ---- the banner

static ScreenLink LinkTo(PremiumBoostType boost) {
  if (boost == PremiumBoostType::NoAds) return ScreenLink::PermanentNoAds;
  return boost == PremiumBoostType::DoubleIncome ? ScreenLink::PermanentDoubleIncome : ScreenLink::PermanentManager;
}

void PermanentBoostBanner::Awake() {
  Listen(button_->Clicked, [this] { Open(LinkTo(boost_)); });
  Update();
}

void PermanentBoostBanner::Update() {
  const GameRules* game = GameRules::Instance();
  if (!game || game->boosts.HasBoost(boost_)) Object().SetActive(false);
}

void PermanentBoostBanner::Serialize(Archive& ar) {
  ar("boost", boost_);
  ar("button", button_);
}

}  // namespace morvane::views
