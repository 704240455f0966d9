#pragma once
// All items of the player: those that heroes wear, then the others.
#include "ui/button.h"
#include "ui/screen.h"
#include "views/common/gear_card.h"
#include "views/heroes/lists.h"

namespace morvane::views {

class GearInventory final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  Routine Fill();
  void Add(const GearRef& item);
  void Refresh();
  void OpenDetail(const GearRef& item) const;

  Part<StatefulButton> dismantleBtn_;
  TemplateRef<GearCard> gearCardPrefab_;
  Part<SceneObject> gearEquippedContainer_, gearUnEquippedContainer_, noGear_;
  CardList<GearCard> gearEntries_;
  RoutineId fill_;
};

}  // namespace morvane::views
