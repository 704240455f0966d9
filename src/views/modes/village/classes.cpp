#include "views/modes/village/classes.h"

#include "views/modes/village/hunt/selection_screen.h"
#include "views/modes/village/openers.h"
#include "views/modes/village/siege/siege_screen.h"

namespace morvane::views {

ComponentClasses VillageViewComponents() {
  static const ComponentClass classes[] = {
      ComponentClassOf<Lineup>("Lineup"),
      ComponentClassOf<VillageSiegeScreen, IScreen>("VillageSiegeScreen"),
      ComponentClassOf<VillageSiegeHuntScreen, IScreen>("VillageSiegeHuntScreen"),
      ComponentClassOf<VillageSiegeHuntModePreviewUi>("VillageSiegeHuntModePreviewUi"),
      ComponentClassOf<VillageSiegeHuntSelectionScreen, IScreen>("VillageSiegeHuntSelectionScreen"),
      ComponentClassOf<VillageSiegeHuntStaminaDisplay>("VillageSiegeHuntStaminaDisplay"),
  };
  return classes;
}

AssetClasses VillageViewAssets() {
  static const AssetClass classes[] = {AssetClassOf<VillageScreensConfig>("VillageScreensConfig")};
  return classes;
}

}  // namespace morvane::views
