#include "views/heroes/openers.h"

#include "ui/lifecycle.h"
#include "views/common/screen_links.h"

namespace morvane::views {

void HeroScreensConfig::Serialize(Archive& ar) {
  ar("heroesScreen", heroesScreen);
  ar("villageScreen", villageScreen);
  ar("heroScreen", heroScreen);
  ar("statsScreen", statsScreen);
  ar("libraryScreen", libraryScreen);
  ar("fusingScreen", fusingScreen);
  ar("fusingDetailScreen", fusingDetailScreen);
  ar("fusingResultScreen", fusingResultScreen);
  ar("dismissScreen", dismissScreen);
  ar("summonScreen", summonScreen);
  ar("gearDetailScreen", gearDetailScreen);
  ar("gearSwapScreen", gearSwapScreen);
  ar("gearInventoryScreen", gearInventoryScreen);
  ar("gearUpgradeScreen", gearUpgradeScreen);
  ar("gearRefineScreen", gearRefineScreen);
  ar("gearRefineResultScreen", gearRefineResultScreen);
  ar("gearEnchantScreen", gearEnchantScreen);
  ar("gearEnchantResultScreen", gearEnchantResultScreen);
  ar("gearDismantleScreen", gearDismantleScreen);
  ar("gearDismantleSingleScreen", gearDismantleSingleScreen);
  ar("gearShopScreen", gearShopScreen);
  ar("gearShopPurchaseGearScreen", gearShopPurchaseGearScreen);
  ar("gearShopPurchaseCurrencyScreen", gearShopPurchaseCurrencyScreen);
  ar("gearShopRestockScreen", gearShopRestockScreen);
}

const HeroScreensConfig& HeroScreens() { return Lifecycle::Instance()->Config().Get<HeroScreensConfig>(); }

void AddHeroLinks(ScreenLinks& links) {
  using Request = const LinkRequest&;
  links.Add(ScreenLink::Heroes, [](Request r) { OpenHeroes(r.closed); });
  links.Add(ScreenLink::Hero, [](Request r) {
    OpenHero(r.hero, r.heroes, r.isOnlyToLook ? HeroScreenMode::View : HeroScreenMode::Upgrade, r.closed);
  });
  links.Add(ScreenLink::HeroesCollection, [](Request r) { OpenHeroLibrary(r.closed); });
  links.Add(ScreenLink::HeroesFusing, [](Request r) { OpenFusing(r.closed); });
  links.Add(ScreenLink::HeroesDismiss, [](Request r) { OpenHeroDismiss(r.closed); });
  links.Add(ScreenLink::HeroesVillageBuilding, [](Request r) { OpenVillageHeroes(r.closed); });
  links.Add(ScreenLink::Summon, [](Request r) { OpenSummon(r.closed); });
  links.Add(ScreenLink::GearShop, [](Request r) { OpenGearShop(r.closed); });
}

}  // namespace morvane::views
