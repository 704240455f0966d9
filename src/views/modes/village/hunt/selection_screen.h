#pragma once
// The levels of one hunt: whom the chosen one holds, what it brings, and the way into its battle.
#include "ui/controls/toggle.h"
#include "ui/screens/yes_no_message_box.h"
#include "views/common/cards/encounter_preview.h"
#include "views/modes/village/hunt/hunt_screen.h"
#include "views/modes/village/hunt/stamina_display.h"

namespace morvane::views {

struct HuntSelectionConfig {
  const VillageSiegeHuntModeConfig* modeConfig = nullptr;
};

class VillageSiegeHuntSelectionScreen final : public CloseableScreen<HuntSelectionConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  HuntMode Hunt() const { return HuntOf(*config.modeConfig); }
  void AddLevelButtons();
  Routine ScrollToNextLevel();
  void Select(int32_t index);
  void TriggerBattle();

  Part<LocalizableText> headerText_, levelHeaderText_;
  Part<Lineup> prey_;
  Part<VillageSiegeHuntStaminaDisplay> staminaDisplay_;
  Part<MultiWaveDisplay> multiWaveDisplay_;
  Part<SceneObject> previousRequiredText_, costContainer_, rewardContainer_, levelContainer_;
  Part<Widget> levelScroll_;
  Part<StatefulButton> battleBtn_, staminaRefillBtn_;
  Part<LocalizableText> staminaCostText_;
  TemplateRef<ToggleButton> wonLevelTemplate_, nextLevelTemplate_, lockedLevelTemplate_;
  TemplateRef<RewardElement> rewardTemplate_;

  Rows<ToggleButton> levelButtons_;
  RewardRows battleRewards_;
  int32_t selectedLevelIndex_ = 0;
};

}  // namespace morvane::views
