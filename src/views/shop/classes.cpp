#include "views/shop/classes.h"

#include "views/shop/offers/offer_screens.h"
#include "views/shop/offers/special_offers.h"
#include "views/shop/openers.h"
#include "views/shop/purchases/gem_shop_screen.h"
#include "views/shop/purchases/purchase_flow.h"
#include "views/shop/videos/ad_bubbles.h"
#include "views/shop/videos/free_gems_banner.h"
#include "views/shop/videos/shrines.h"

namespace morvane::views {

ComponentClasses ShopViewComponents() {
  static const ComponentClass classes[] = {
      // videos
      ComponentClassOf<AdBubbleBinder>("AdBubbleBinder"),
      ComponentClassOf<AdBubbleInstance>("AdBubbleInstance"),
      ComponentClassOf<AdBubbleWorldReference>("AdBubbleWorldReference"),
      ComponentClassOf<MiniAdBubbleManager>("MiniAdBubbleManager"),
      ComponentClassOf<VideoAdScreenEntry>("VideoAdScreenEntry"),
      ComponentClassOf<GemRewardForVideoAdBoost>("GemRewardForVideoAdBoost"),
      ComponentClassOf<BonusDot>("BonusDot"),
      ComponentClassOf<FreeGemsAdBanner>("FreeGemsAdBanner"),
      // purchases
      ComponentClassOf<GemShopScreen, IScreen>("GemShopScreen"),
      ComponentClassOf<NonConsumablePurchaseScreen, IScreen>("NonConsumablePurchaseScreen"),
      ComponentClassOf<PurchaseEntry>("PurchaseEntry"),
      ComponentClassOf<PurchaseFlow>("PurchaseFlow"),
      // offers
      ComponentClassOf<SpecialOffers>("SpecialOffers"),
      ComponentClassOf<MainReward>("MainReward"),
      ComponentClassOf<SpecialOfferPurchaseScreen, IScreen>("SpecialOfferPurchaseScreen"),
      ComponentClassOf<SpecialOfferRewardScreen, SimpleRewardScreen, IScreen>("SpecialOfferRewardScreen"),
  };
  return classes;
}

AssetClasses ShopViewAssets() {
  static const AssetClass classes[] = {AssetClassOf<ShopScreensConfig>("ShopScreensConfig")};
  return classes;
}

}  // namespace morvane::views
