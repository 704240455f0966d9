#pragma once
// A few gems for a video, a few times a day. Not there unless the server says so.
#include "views/common/video_ads.h"

namespace morvane::views {

class FreeGemsAdBanner final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;

  Part<VideoAdButton> videoAdButton_;
  Part<LocalizableText> videoAdWatchedCountText_;  // how many are left today, and of how many
  Part<LocalizableText> videoAdGemRewardAmount_;
  Part<SceneObject> limitReached_;
  Part<Countdown> limitReachedText_;
};

}  // namespace morvane::views
