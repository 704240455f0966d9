#include "views/shop/videos/free_gems_banner.h"

#include "rules/shop/videos/daily_gems.h"
#include "ui/guidance/ui_manager.h"
#include "views/common/money/currencies.h"
#include "views/common/refusals.h"

namespace morvane::views {

void FreeGemsAdBanner::Awake() {
  if (!FreeGemsEnabled(Rules())) return Object().SetActive(false);
  Listen(videoAdButton_->OnAdResult, [from = Ref<VideoAdButton>(videoAdButton_.Get())] {
    const auto pay = [from] {
      if (!CanWatchFreeGemsAd(Rules())) return true;  // none are due any more, so no other try would help
      if (!TriggerWatchedFreeGemsAd(Rules())) return false;
      if (from) PlayFx(LookOf(HardCurrencyType::Gems), ScreenPositionOf(from->Object()));
      return true;
    };
    RetryUntilStored(pay, [] {});
  });
  Update();
}

void FreeGemsAdBanner::Update() {
  const GameRules& game = Rules();
  const AdRewardCalculationConfig& config = game.Section<AdConfig>().adRewardCalculationConfig;
  const int32_t limit = config.FreeGemsDailyLimit();
  const bool canWatch = CanWatchFreeGemsAd(game);
  videoAdGemRewardAmount_->SetText(config.FreeGemsRewardAmount());
  videoAdWatchedCountText_->SetText(canWatch ? limit - GetFreeGemsWatchCount(game) : 0, limit);
  videoAdButton_->Object().SetActive(canWatch);
  limitReached_->SetActive(!canWatch);
  limitReachedText_->Show(GetTimeToNextFreeGems(game));
}

void FreeGemsAdBanner::Serialize(Archive& ar) {
  ar("videoAdButton", videoAdButton_);
  ar("videoAdWatchedCountText", videoAdWatchedCountText_);
  ar("videoAdGemRewardAmount", videoAdGemRewardAmount_);
  ar("limitReached", limitReached_);
  ar("limitReachedText", limitReachedText_);
}

}  // namespace morvane::views
