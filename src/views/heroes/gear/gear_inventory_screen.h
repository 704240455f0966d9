#pragma once
// All items of the player: those that heroes wear, then the others.
#include "ui/controls/button.h"
#include "ui/controls/long_list.h"
#include "ui/screens/screen.h"
#include "views/common/cards/gear_card.h"

namespace morvane::views {

class GearInventory final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void Update() override;
  void ShowSections();

  Part<StatefulButton> dismantleBtn_;
  TemplateRef<GearCard> gearCardPrefab_;
  Part<SceneObject> gearEquippedContainer_, gearUnEquippedContainer_, divider_, noGear_;
  std::vector<GearRef> items_;  // as they stood when the screen was opened
  LongList<GearCard> worn_, free_;
  uint64_t shownRevision_ = 0;  // of the game
};

}  // namespace morvane::views
