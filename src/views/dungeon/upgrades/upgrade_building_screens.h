#pragma once
// What all areas share: the wisps that carry their crystals, and the fountain that turns these into cash. Both are
// upgraded alike.
#include "rules/dungeon/economy/buildings.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/progress_bar.h"
#include "ui/effects/world_fx.h"
#include "ui/screens/screen.h"
#include "views/common/screen_links.h"

namespace morvane::views {

class UpgradeBuildingScreen : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 protected:
  virtual Upgradable& Building() const = 0;
  virtual double NextMultiplier() const = 0;
  virtual ScreenLink OtherScreen() const = 0;
  virtual void ShowStats() = 0;

  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void Update() override;

 private:
  void Refresh();
  void Upgrade();

  Part<LocalizableText> levelText_, nextMilestoneText_, nextMultiplierText_, upgradeCostText_;
  Part<ResponsiveProgressBar> progressBar_;
  Part<SceneObject> isMaxLevelCheckmark_, milestoneReward_;
  Part<StatefulButton> upgradeButton_, statsButton_, otherButton_;
  AudioClipWithVolumeConfig multiplierReachedSfx_;
  TemplateRef<WorldFxInstance> milestoneFx_;
  double shownBoosts_ = 0;
};

class UpgradeCrystalScreen final : public UpgradeBuildingScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  Fountain& Building() const override;
  double NextMultiplier() const override { return Building().GetNextConversionMultiplier(); }
  ScreenLink OtherScreen() const override { return ScreenLink::UpgradeWisp; }
  void ShowStats() override;
  void Update() override;

  Part<LocalizableText> conversionFactor_, currentCrystalStorage_, conversionAmountPerMinute_,
      conversionSpeedInSeconds_;
};

class UpgradeWispScreen final : public UpgradeBuildingScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  Wisps& Building() const override;
  double NextMultiplier() const override { return Building().GetNextCapacityMultiplier(); }
  ScreenLink OtherScreen() const override { return ScreenLink::UpgradeCrystal; }
  void ShowStats() override;

  Part<LocalizableText> wispCapacity_, wispCount_, wispSpeed_;
  Part<SceneObject> nextWisp_;  // the next milestone brings one more
};

}  // namespace morvane::views
