#pragma once
// Takes one item apart, from the screen that shows it. Answers whether it is gone.
#include "ui/controls/button.h"
#include "ui/screens/yes_no_message_box.h"
#include "views/common/cards/gear_card.h"
#include "views/common/money/rewards.h"

namespace morvane::views {

struct GearDismantleConfig {
  GearRef gearData;
};

class GearDismantleSingleScreen final : public CloseableScreen<GearDismantleConfig, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void Ask();
  void Dismantle();

  Part<GearCard> gearCard_;
  Part<StatefulButton> dismantleButton_;
  TemplateRef<RewardElement> rewardPrefab_;
  Part<SceneObject> rewardContainer_;
  TemplateRef<YesNoMessageBox> question_;  // before an item that the player would miss
  RewardRows rewards_;
};

}  // namespace morvane::views
