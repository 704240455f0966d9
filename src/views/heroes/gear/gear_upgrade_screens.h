#pragma once
// Three ways to make an item better: level it, refine it once, and enchant it as often as the player likes.
#include "ui/controls/button.h"
#include "ui/effects/effect.h"
#include "ui/screens/screen.h"
#include "ui/sound/sounds.h"
#include "views/common/cards/gear_card.h"
#include "views/common/money/costs_display.h"
#include "views/heroes/gear/gear_widgets.h"

namespace morvane::views {

struct GearScreenConfig {
  GearRef gearData;
};

// What all three show: the item, and a button that does it.
class GearActionScreen : public CloseableScreen<GearScreenConfig> {
 public:
  void Serialize(Archive& ar) override;

 protected:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  virtual void UpdateInfo() = 0;
  virtual void Act() = 0;
  virtual void SayWhatIsMissing() {}

  const GearRarityConfig& RarityConfig() const;
  Part<GearHeader> gearHeader_;
  Part<GearCard> gearCard_;
  Part<StatefulButton> actionButton_;
  AudioClipWithVolumeConfig actionSfx_;
};

class GearUpgradeScreen final : public GearActionScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void UpdateInfo() override;
  void Act() override;
  void SayWhatIsMissing() override;

  Part<CostsDisplay> costDisplay_;
  Part<GearUpgradeStatsUi> gearStatsUi_;
  Part<SceneObject> maxLevelCelebration_, maxLevelRefine_;
  Part<LocalizableText> maxLevelDisplayText_;
  TemplateRef<MessageBoxScreenFx> gearMaxLevel_;
};

class GearRefineScreen final : public GearActionScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void UpdateInfo() override;
  void Act() override;
  void SayWhatIsMissing() override;
  Part<GearUpgradeStatsUi> gearStatsUi_;
};

class GearEnchantScreen final : public GearActionScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void UpdateInfo() override;
  void Act() override;
  void SayWhatIsMissing() override;
  Part<GearEnchantmentView> gearEnchantmentView_;
  Part<SceneObject> enchantDesc_, rerollDesc_;
};

}  // namespace morvane::views
