#pragma once
// Welcome back: what the dungeon has earned meanwhile. A video doubles it.
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/screens/screen.h"
#include "views/common/video_ads.h"

namespace morvane::views {

struct OfflineIncomeConfig {
  TimeSpan idleTime, maxIdleTime;
  double reward = 0;
};

class DungeonRewardScreen final : public CloseableScreen<OfflineIncomeConfig, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;

  Part<LocalizableText> idleTimeText_, rewardText_;
  Part<StatefulButton> takeButton_;
  Part<VideoAdButton> adButton_;
};

}  // namespace morvane::views
