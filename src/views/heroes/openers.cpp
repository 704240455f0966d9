#include "views/heroes/openers.h"

#include "ui/lifecycle.h"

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

}  // namespace morvane::views
