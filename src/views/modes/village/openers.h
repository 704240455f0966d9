#pragma once
// The doors of the village that lead to other ways to play, and the marks that call the player to them.
#include "foundation/content/asset.h"
#include "views/common/classes.h"

namespace morvane::ui {
class IScreen;
}

namespace morvane::views {

class LabyrinthScreen;
class LabyrinthShopScreen;
class VillageSiegeHuntScreen;
class VillageSiegeHuntSelectionScreen;
class VillageSiegeScreen;

// A section of the main configuration.
struct VillageScreensConfig final : Asset {
  TemplateRef<VillageSiegeScreen> villageSiegeScreen;
  TemplateRef<VillageSiegeHuntScreen> villageSiegeHuntScreen;
  TemplateRef<VillageSiegeHuntSelectionScreen> huntSelectionScreen;
  TemplateRef<LabyrinthScreen> labyrinthScreen;
  TemplateRef<LabyrinthShopScreen> labyrinthShopScreen;
  TemplateRef<IScreen> huntLockedScreen, labyrinthLockedScreen;
  void Serialize(Archive& ar) override;
};

// Once, when the game starts.
void AddVillage(CommonViews& views, LocaTextFillManager& texts);

}  // namespace morvane::views
