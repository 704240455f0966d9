#pragma once
// Opens the screens of this folder. Other topics reach them by the links of `views/common/screen_links.h`.
#include "foundation/content/asset.h"
#include "rules/heroes/gear/gear_manager.h"
#include "rules/heroes/roster/hero_manager.h"
#include "rules/heroes/shop/gear_shop_manager.h"
#include "ui/sound/sounds.h"

namespace morvane::ui {
class MessageBoxScreenFx;
}

namespace morvane::views {

class ScreenLinks;

class ManageHeroesScreen;
class VillageHeroManageScreen;
class ManageHeroScreen;
class HeroStatsScreen;
class HeroLibraryScreen;
class HeroFusingScreen;
class HeroFusingDetailScreen;
class HeroFusingResultScreen;
class HeroDismissScreen;
class SummonHeroScreenV2;
class GearDetailScreen;
class GearSwapScreen;
class GearInventory;
class GearUpgradeScreen;
class GearRefineScreen;
class GearEnchantScreen;
class GearDismantleScreen;
class GearDismantleSingleScreen;
class GearShopScreen;
class GearShopPurchaseGearScreen;
class GearShopPurchaseCurrencyScreen;
class GearShopRestockScreen;

// A section of the main configuration.
struct HeroScreensConfig final : Asset {
  TemplateRef<ManageHeroesScreen> heroesScreen;
  TemplateRef<VillageHeroManageScreen> villageScreen;
  TemplateRef<ManageHeroScreen> heroScreen;
  TemplateRef<HeroStatsScreen> statsScreen;
  TemplateRef<HeroLibraryScreen> libraryScreen;
  TemplateRef<HeroFusingScreen> fusingScreen;
  TemplateRef<HeroFusingDetailScreen> fusingDetailScreen;
  TemplateRef<HeroFusingResultScreen> fusingResultScreen;
  TemplateRef<HeroDismissScreen> dismissScreen;
  TemplateRef<SummonHeroScreenV2> summonScreen;

  TemplateRef<GearDetailScreen> gearDetailScreen;
  TemplateRef<GearSwapScreen> gearSwapScreen;
  TemplateRef<GearInventory> gearInventoryScreen;
  TemplateRef<GearUpgradeScreen> gearUpgradeScreen;
  TemplateRef<GearRefineScreen> gearRefineScreen;
  TemplateRef<GearRefineScreen> gearRefineResultScreen;
  TemplateRef<GearEnchantScreen> gearEnchantScreen;
  TemplateRef<GearEnchantScreen> gearEnchantResultScreen;
  TemplateRef<GearDismantleScreen> gearDismantleScreen;
  TemplateRef<GearDismantleSingleScreen> gearDismantleSingleScreen;
  TemplateRef<GearShopScreen> gearShopScreen;
  TemplateRef<GearShopPurchaseGearScreen> gearShopPurchaseGearScreen;
  TemplateRef<GearShopPurchaseCurrencyScreen> gearShopPurchaseCurrencyScreen;
  TemplateRef<GearShopRestockScreen> gearShopRestockScreen;
  void Serialize(Archive& ar) override;
};
const HeroScreensConfig& HeroScreens();

// ---- heroes
using OnClosed = std::function<void()>;
void OpenHeroes(OnClosed closed = nullptr);  // all other menus go
void OpenVillageHeroes(OnClosed closed = nullptr);
enum class HeroScreenMode { Upgrade, View };
void OpenHero(HeroRef hero, HeroList all, HeroScreenMode mode, OnClosed closed = nullptr);
void OpenHeroStats(HeroRef hero);
void OpenHeroLibrary(OnClosed closed = nullptr);
void OpenFusing(OnClosed closed = nullptr);
void OpenHeroDismiss(OnClosed closed = nullptr);
void OpenSummon(OnClosed closed = nullptr);

// ---- gear
struct GearToShow {
  GearRef item;
  HeroRef owner = nullptr;        // from whose slot it was opened
  std::vector<GearRef> all = {};  // to page through
};
void OpenGearDetail(GearToShow what);
void OpenGearSwap(GearSlotType slot, HeroRef hero);
void OpenGearInventory();
void OpenGearUpgrade(GearRef item);
void OpenGearRefine(GearRef item);
void OpenGearRefineResult(GearRef item);
void OpenGearEnchant(GearRef item);
void OpenGearEnchantResult(GearRef item);
void OpenGearDismantle();
void OpenGearDismantle(GearRef item, std::function<void(bool isDismantled)> closed);
void OpenGearShop(OnClosed closed = nullptr);

// Once, when the game starts.
void AddHeroLinks(ScreenLinks& links);

}  // namespace morvane::views
