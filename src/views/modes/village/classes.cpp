#include "views/modes/village/classes.h"

#include "views/modes/labyrinth/entry/labyrinth_screen.h"
#include "views/modes/labyrinth/shop/shop_screen.h"
#include "views/modes/village/hunt/selection_screen.h"
#include "views/modes/village/openers.h"
#include "views/modes/village/siege/siege_screen.h"

namespace morvane::views {

ComponentClasses VillageViewComponents() {
  static const ComponentClass classes[] = {
      // siege and hunt
      ComponentClassOf<Lineup>("Lineup"),
      ComponentClassOf<VillageSiegeScreen, IScreen>("VillageSiegeScreen"),
      ComponentClassOf<VillageSiegeHuntScreen, IScreen>("VillageSiegeHuntScreen"),
      ComponentClassOf<VillageSiegeHuntModePreviewUi>("VillageSiegeHuntModePreviewUi"),
      ComponentClassOf<VillageSiegeHuntSelectionScreen, IScreen>("VillageSiegeHuntSelectionScreen"),
      ComponentClassOf<VillageSiegeHuntStaminaDisplay>("VillageSiegeHuntStaminaDisplay"),
      // the labyrinth's door, and its shop
      ComponentClassOf<LabyrinthScreen, IScreen>("LabyrinthScreen"),
      ComponentClassOf<LabyrinthEnterCard>("LabyrinthEnterCard"),
      ComponentClassOf<LabyrinthShopScreen, IScreen>("LabyrinthShopScreen"),
      ComponentClassOf<LabyrinthShopEntry>("LabyrinthShopEntry"),
      ComponentClassOf<LabyrinthShopPrice>("LabyrinthShopPrice"),
      ComponentClassOf<LabyrinthShopItemView>("LabyrinthShopItemView"),
      ComponentClassOf<LabyrinthShopConfirmScreen, IScreen>("LabyrinthShopConfirmScreen"),
  };
  return classes;
}

AssetClasses VillageViewAssets() {
  static const AssetClass classes[] = {AssetClassOf<VillageScreensConfig>("VillageScreensConfig")};
  return classes;
}

}  // namespace morvane::views
