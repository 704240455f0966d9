#pragma once
// One hero: how he looks, what he can do and wears, and what his next level costs.
#include "ui/controls/button.h"
#include "ui/screens/screen.h"
#include "ui/sound/sounds.h"
#include "views/heroes/gear/gear_panel.h"
#include "views/heroes/openers.h"
#include "views/heroes/roster/hero_stats_screen.h"
#include "views/heroes/roster/hero_widgets.h"
#include "views/heroes/roster/model_stand.h"

namespace morvane::views {

struct ManageHeroConfig {
  HeroRef heroData;
  HeroList heroDataList;  // to page through
  HeroScreenMode mode = HeroScreenMode::Upgrade;
};

class ManageHeroScreen final : public CloseableScreen<ManageHeroConfig> {
 public:
  // Null when the hero is only there to be looked at.
  const ManageHeroGear* GearPanel() const { return IsOwned() ? manageHeroGear_.Get() : nullptr; }
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void Update() override;
  void UpdateInfo();
  void ShowHero();
  void Page(int steps);
  void LevelUp();
  void SayWhatIsMissing() const;
  bool IsOwned() const;

  Part<ManageHeroGear> manageHeroGear_;
  Part<HeroStatList> statList_;  // in place of gear and levels, for a hero who cannot be changed
  Part<ModelStand> modelStand_;
  Part<HeroHeader> header_;
  Part<HeroInfo> info_;
  Part<LocalizableText> upgradeXpCost_, upgradeValorCost_;
  Part<SceneObject> isMaxLevel_, isMaxRarity_;  // what is said when no level is left
  Part<SceneObject> upgradeControls_;           // the button, and what the player can pay with
  Part<StatefulButton> upgradeButton_, next_, prev_, showStatsBtn_;
  TemplateRef<WorldFxInstance> heroLevelUpFxPrefab_, heroLevelUpMilestoneFxPrefab_;
  AudioClipWithVolumeConfig heroUpgradeSfx_, heroMilestoneReachedSfx_;

  uint64_t shownRevision_ = 0;  // of the game
};

// Null unless it is the screen on top.
const ManageHeroScreen* CurrentHeroScreen();

}  // namespace morvane::views
