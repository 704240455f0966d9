#include "views/shop/videos/shrines.h"

#include "foundation/text/number_format.h"
#include "foundation/text/time_format.h"
#include "rules/shop/videos/video_boosts.h"
#include "ui/controls/button.h"
#include "views/common/money/currencies.h"
#include "views/common/refusals.h"

namespace morvane::views {

// ---- a shrine

void VideoAdScreenEntry::Awake() {
  config_ = Rules().boosts.Config().GetTimesAdBoostConfig(globalBoostType_);
  if (!config_) return Object().SetActive(false);
  desc_->SetText(TimespanToShortFormattedString(config_->BoostDuration(), 1), Decimal(config_->boostFactor));
  maxDurationText_->SetText(TimespanToShortFormattedString(config_->MaxBoostDuration(), 1));
  Listen(button_->OnAdResult, [this] {
    RetryUntilStored([type = globalBoostType_] { return ExtendBoost(Rules(), type, BoostPlace::Shrine); },
                     [sound = claimedSfx_] { PlayMenuSound(sound); });
  });
}

void VideoAdScreenEntry::Update() {
  const GameRules& game = Rules();
  const TimeSpan longest = longest_.Get(game, [this] { return config_->MaxBoostDuration(); });
  const TimeSpan left = game.boosts.GetDuration(globalBoostType_);
  const bool isActive = game.boosts.IsActive(globalBoostType_);
  progressBar_->SetTargetValue(left < longest ? static_cast<float>(left.TotalSeconds() / longest.TotalSeconds()) : 1);
  durationText_->Show(left);
  durationText_->Object().SetActive(left > TimeSpan());
  activeContainer_->SetActive(isActive);
  button_->SetDismissTrackingActive(!isActive);
  button_->OverrideState(left.TotalMinutes() < longest.TotalMinutes() - 1);
}

void VideoAdScreenEntry::Serialize(Archive& ar) {
  ar("globalBoostType", globalBoostType_);
  ar("button", button_);
  ar("desc", desc_);
  ar("durationText", durationText_);
  ar("maxDurationText", maxDurationText_);
  ar("progressBar", progressBar_);
  ar("activeContainer", activeContainer_);
  ar("claimedSfx", claimedSfx_);
}

// ---- the bonus

void GemRewardForVideoAdBoost::Awake() {
  Listen(claimButton_->Clicked, [this] {
    if (TriggerClaimBonusGems(Rules())) PlayFx(LookOf(HardCurrencyType::Gems), claimButton_->ScreenPosition());
  });
}

void GemRewardForVideoAdBoost::Update() {
  const GameRules& game = Rules();
  const auto& bonus = game.Section<AdConfig>().adRewardCalculationConfig.gemRewardVideoAdBoostConfig;
  const BonusGemsState state = GetBonusGemsState(game);
  gemRewardAmountText_->SetText(bonus.GemReward());
  gemBackCheer_->SetActive(state != BonusGemsState::CanClaim);
  gemRewardPanel_->SetActive(state != BonusGemsState::WaitForTimer);
  nextRewardTimerInfo_->SetActive(state == BonusGemsState::WaitForTimer);
  claimButton_->Object().SetActive(state == BonusGemsState::CanClaim);
  activeState_->SetActive(state == BonusGemsState::NeedMoreAds);
  nextRewardTimerText_->Show(GetTimeToNextBonusGems(game));
  ShowDots(game.db.Live().statistics.watchBoostForGems.watchCount, bonus.TargetWatchCount());
}

void GemRewardForVideoAdBoost::ShowDots(int32_t watched, int32_t needed) {
  if (std::ssize(dots_.All()) != needed) {
    dots_.Clear();
    for (int32_t i = 0; i < needed; ++i) dots_.Add(dot_, *dotContainer_);
  }
  for (const Ref<BonusDot>& dot : dots_.All()) dot->SetWatched(watched-- > 0);
}

void GemRewardForVideoAdBoost::Serialize(Archive& ar) {
  ar("claimButton", claimButton_);
  ar("gemRewardAmountText", gemRewardAmountText_);
  ar("gemBackCheer", gemBackCheer_);
  ar("gemRewardPanel", gemRewardPanel_);
  ar("nextRewardTimerInfo", nextRewardTimerInfo_);
  ar("nextRewardTimerText", nextRewardTimerText_);
  ar("activeState", activeState_);
  ar("dotContainer", dotContainer_);
  ar("dot", dot_);
}

}  // namespace morvane::views
