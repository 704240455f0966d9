#include "views/heroes/classes.h"

#include "views/heroes/fusing/fusing_screens.h"
#include "views/heroes/gear/gear_detail_screen.h"
#include "views/heroes/gear/gear_dismantle_screen.h"
#include "views/heroes/gear/gear_inventory_screen.h"
#include "views/heroes/gear/gear_swap_screen.h"
#include "views/heroes/gear/gear_upgrade_screens.h"
#include "views/heroes/openers.h"
#include "views/heroes/roster/hero_library_screen.h"
#include "views/heroes/roster/hero_list_screen.h"
#include "views/heroes/roster/hero_screen.h"
#include "views/heroes/roster/hero_stats_screen.h"
#include "views/heroes/roster/pick_screen.h"
#include "views/heroes/shop/gear_shop_screens.h"
#include "views/heroes/summon/summon_context.h"
#include "views/heroes/summon/summon_screen.h"

namespace morvane::views {

ComponentClasses HeroViewComponents() {
  static const ComponentClass classes[] = {
      // what several screens show
      ComponentClassOf<ShowInHeroScreenTag>("ShowInHeroScreenTag"),
      ComponentClassOf<ModelStand, Selectable, Image, Widget>("ModelStand"),
      ComponentClassOf<HeroHeader>("HeroHeader"),
      ComponentClassOf<HeroInfo>("HeroInfo"),
      ComponentClassOf<HeroDetailView>("HeroDetailView"),
      ComponentClassOf<HeroCompareView>("HeroCompareView"),
      ComponentClassOf<HeroPortrait>("HeroPortrait"),
      ComponentClassOf<StatRow>("StatRow"),
      ComponentClassOf<GearHeader>("GearHeader"),
      ComponentClassOf<GearStatsUi>("GearStatsUi"),
      ComponentClassOf<GearEnchantmentView>("GearEnchantmentView"),
      ComponentClassOf<GearOwnerView>("GearOwnerView"),
      ComponentClassOf<GearWearer>("GearWearer"),
      ComponentClassOf<GearCanBeEquippedView>("GearCanBeEquippedView"),
      ComponentClassOf<GearUpgradeStatsUi>("GearUpgradeStatsUi"),
      // heroes
      ComponentClassOf<ManageHeroesScreen, IScreen>("ManageHeroesScreen"),
      ComponentClassOf<VillageHeroManageScreen, IScreen>("VillageHeroManageScreen"),
      ComponentClassOf<ManageHeroScreen, IScreen>("ManageHeroScreen"),
      ComponentClassOf<ManageHeroGear>("ManageHeroGear"),
      ComponentClassOf<GearSlotView>("GearSlotView"),
      ComponentClassOf<HeroStatList>("HeroStatList"),
      ComponentClassOf<HeroStatsScreen, IScreen>("HeroStatsScreen"),
      ComponentClassOf<HeroLibraryScreen, IScreen>("HeroLibraryScreen"),
      ComponentClassOf<HeroClassSection>("HeroClassSection"),
      ComponentClassOf<LibraryCard>("LibraryCard"),
      ComponentClassOf<HeroFusingScreen, IScreen>("HeroFusingScreen"),
      ComponentClassOf<HeroFusingDetailScreen, IScreen>("HeroFusingDetailScreen"),
      ComponentClassOf<HeroFusingResultScreen, IScreen>("HeroFusingResultScreen"),
      ComponentClassOf<HeroDismissScreen, IScreen>("HeroDismissScreen"),
      // summoning
      ComponentClassOf<SummonHeroScreenV2, IScreen>("SummonHeroScreenV2"),
      ComponentClassOf<SummonHeroCardV2>("SummonHeroCardV2"),
      ComponentClassOf<SummoningChancePopup, FullScreenFX, Poolable>("SummoningChancePopup"),
      ComponentClassOf<SummonContext>("SummonContext"),
      // gear
      ComponentClassOf<GearDetailScreen, IScreen>("GearDetailScreen"),
      ComponentClassOf<GearSwapScreen, IScreen>("GearSwapScreen"),
      ComponentClassOf<GearSwapSide>("GearSwapSide"),
      ComponentClassOf<GearSwapViewEntry, Poolable>("GearSwapViewEntry"),
      ComponentClassOf<GearInventory, IScreen>("GearInventory"),
      ComponentClassOf<GearUpgradeScreen, IScreen>("GearUpgradeScreen"),
      ComponentClassOf<GearRefineScreen, IScreen>("GearRefineScreen"),
      ComponentClassOf<GearEnchantScreen, IScreen>("GearEnchantScreen"),
      ComponentClassOf<GearDismantleScreen, IScreen>("GearDismantleScreen"),
      ComponentClassOf<GearDismantleSingleScreen, IScreen>("GearDismantleSingleScreen"),
      // the gear shop
      ComponentClassOf<GearShopScreen, IScreen>("GearShopScreen"),
      ComponentClassOf<GearShopScreenEntry>("GearShopScreenEntry"),
      ComponentClassOf<GearShopPurchaseGearScreen, IScreen>("GearShopPurchaseGearScreen"),
      ComponentClassOf<GearShopPurchaseCurrencyScreen, IScreen>("GearShopPurchaseCurrencyScreen"),
      ComponentClassOf<GearShopRestockScreen, IScreen>("GearShopRestockScreen"),
  };
  return classes;
}

AssetClasses HeroViewAssets() {
  static const AssetClass classes[] = {AssetClassOf<HeroScreensConfig>("HeroScreensConfig")};
  return classes;
}

}  // namespace morvane::views
