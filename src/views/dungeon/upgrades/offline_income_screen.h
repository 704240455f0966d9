#pragma once
// Welcome back: what the dungeon has earned meanwhile. A video doubles it.
#include "rules/dungeon/economy/time_away.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/screens/screen.h"
#include "views/common/video_ads.h"

namespace morvane::views {

class DungeonRewardScreen final : public CloseableScreen<OfflineIncome, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void Update() override;
  void ShowIncome();

  Part<LocalizableText> idleTimeText_, rewardText_;
  Part<StatefulButton> takeButton_;
  Part<VideoAdButton> adButton_;
};

}  // namespace morvane::views
