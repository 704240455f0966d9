#pragma once
// What stands on the screen of the shrines: one for each boost that lasts for hours, and the gems for coming often.
// Each looks after itself, so the screen needs no class of its own.
#include "gamestate/database/remembered.h"
#include "rules/shop/videos/daily_gems.h"
#include "ui/controls/progress_bar.h"
#include "ui/controls/rows.h"
#include "views/common/video_ads.h"

namespace morvane::views {

class VideoAdScreenEntry final : public Component {
 public:
  GlobalBoostType BoostType() const { return globalBoostType_; }
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;

  GlobalBoostType globalBoostType_ = GlobalBoostType::Unknown;
  Part<VideoAdButton> button_;
  Part<LocalizableText> desc_;  // the time that a video adds, and the factor
  Part<LocalizableText> maxDurationText_;
  Part<Countdown> durationText_;
  Part<ResponsiveProgressBar> progressBar_;
  Part<SceneObject> activeContainer_;  // its candles burn
  AudioClipWithVolumeConfig claimedSfx_;
  const TimedAdBoostConfig* config_ = nullptr;
  Remembered<TimeSpan> longest_;
};

// One of the videos that the bonus asks for.
class BonusDot final : public Component {
 public:
  void SetWatched(bool isWatched) { checkmark_->SetActive(isWatched); }
  void Serialize(Archive& ar) override { ar("checkmark", checkmark_); }

 private:
  Part<SceneObject> checkmark_;
};

class GemRewardForVideoAdBoost final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void ShowDots(int32_t watched, int32_t needed);

  Part<StatefulButton> claimButton_;
  Part<LocalizableText> gemRewardAmountText_;
  Part<SceneObject> gemBackCheer_, gemRewardPanel_, nextRewardTimerInfo_, activeState_, dotContainer_;
  Part<Countdown> nextRewardTimerText_;
  TemplateRef<BonusDot> dot_;
  Rows<BonusDot> dots_;
};

}  // namespace morvane::views
