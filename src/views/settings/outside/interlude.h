#pragma once
// What a desktop shows in place of a video: a short piece of our own theatre. It lies above every scene and takes all
// fingers and the back key. Leaving before its end brings no reward.
#include "foundation/content/part.h"
#include "services/platform/desktop/house_ads.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/progress_bar.h"

namespace morvane::views {

class VideoInterlude final : public Component {
 public:
  void Play(HouseAds& ads);
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  void ShowTimeLeft();
  void End();

  float seconds_ = 5;
  AudioClipWithVolumeConfig tune_;
  Part<LocalizableText> countdownText_;
  Part<ResponsiveProgressBar> progressBar_;
  Part<StatefulButton> closeButton_;
  HouseAds* ads_ = nullptr;
  float played_ = 0;
};

}  // namespace morvane::views
