#pragma once
// The doors of the village that lead to the siege and the hunts, and the marks that call the player to them.
#include "foundation/content/asset.h"
#include "views/common/classes.h"

namespace morvane::ui {
class IScreen;
}

namespace morvane::views {

class VillageSiegeHuntScreen;
class VillageSiegeHuntSelectionScreen;
class VillageSiegeScreen;

// A section of the main configuration.
struct VillageScreensConfig final : Asset {
  TemplateRef<VillageSiegeScreen> villageSiegeScreen;
  TemplateRef<VillageSiegeHuntScreen> villageSiegeHuntScreen;
  TemplateRef<VillageSiegeHuntSelectionScreen> huntSelectionScreen;
  TemplateRef<IScreen> huntLockedScreen;
  void Serialize(Archive& ar) override;
};

// Once, when the game starts.
void AddVillage(CommonViews& views, LocaTextFillManager& texts);

}  // namespace morvane::views
