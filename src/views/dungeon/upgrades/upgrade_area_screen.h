#pragma once
// An area of the dungeon: raise its level, open its next battle, go on to the next area.
#include <string>

#include "rules/dungeon/economy/area.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/progress_bar.h"
#include "ui/effects/world_fx.h"
#include "ui/screens/screen.h"
#include "views/common/cards/encounter_preview.h"

namespace morvane::views {

struct UpgradeAreaConfig {
  std::string areaId;
};

class UpgradeAreaScreen final : public CloseableScreen<UpgradeAreaConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  // How far the area is upgraded.
  struct UpgradePanel {
    Part<SceneObject> desc, clearFirstStage, checkmark;
    Part<LocalizableText> levelText, nextMilestoneText, nextMultiplierText;
    void Show(const DungeonArea& area);
    void Serialize(Archive& ar);
  };
  // How many of its battles are won, and what the next one brings.
  struct BattlePanel {
    Part<LocalizableText> battleMilestoneText, levelRequirement, nextMultiplierText;
    Part<SceneObject> rewardIcons, checkmark, multiplier, key, map, unlockArea;
    void Show(const DungeonArea& area);
    void Serialize(Archive& ar);
  };

  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void Update() override;

  void ShowArea(int32_t index);
  void Refresh();
  void ShowIncome();
  void Upgrade();
  void Fight();
  DungeonArea* Neighbour(int32_t step) const;  // null when there is none, or it is closed

  Part<LocalizableText> headerText_, incomeText_, timeText_, costText_;
  Part<ResponsiveProgressBar> progressBar_;
  Part<SceneObject> efficiencyCard_;
  UpgradePanel upgradeUIController_;
  BattlePanel battleUiController_;
  Part<StatefulButton> upgradeButton_, fightButton_, nextArea_, prevArea_, statsButton_;
  AudioClipWithVolumeConfig multiplierReachedSfx_;
  TemplateRef<WorldFxInstance> milestoneFx_;
  TemplateRef<BattleInfoScreen> battleInfoScreen_;

  DungeonArea* area_ = nullptr;
  double shownIncome_ = -1, shownInterval_ = -1;
};

}  // namespace morvane::views
