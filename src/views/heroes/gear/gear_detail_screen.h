#pragma once
// One item, and the ways to make it better, to wear it or to be rid of it.
#include "ui/controls/button.h"
#include "ui/effects/effect.h"
#include "ui/screens/screen.h"
#include "views/common/cards/gear_card.h"
#include "views/heroes/gear/gear_widgets.h"
#include "views/heroes/openers.h"

namespace morvane::views {

class GearDetailScreen final : public CloseableScreen<GearToShow> {
 public:
  void Show(GearToShow what);  // another item, which the player has tapped beside this sheet
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void ShowItem();
  void Page(int steps);
  void TakeOff();
  void SayWhyNotEnchanted() const;
  bool IsReadyToEnchant() const;

  Part<StatefulButton> prevBtn_, nextBtn_, levelUpBtn_, refineBtn_, enchantBtn_, scrapBtn_, equipBtn_, unequipBtn_;
  Part<GearHeader> gearHeader_;
  Part<GearCard> gearCard_;
  Part<GearStatsUi> gearStatsUi_;
  Part<GearOwnerView> gearOwnerView_;
  Part<SceneObject> levelUpBtnHighlight_, refineBtnHighlight_, enchantBtnHighlight_, equipBtnHighlight_;
  TemplateRef<MessageBoxScreenFx> maxLevel_, needsRefinement_, refinementOnlyOnce_, enchantRequiresMaxLevel_,
      enchantRequiresRefinement_;
};

}  // namespace morvane::views
