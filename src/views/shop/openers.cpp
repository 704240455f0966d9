#include "views/shop/openers.h"

#include "engine/scene/world.h"
#include "engine/templates/templates.h"
#include "rules/shop/videos/ad_config.h"
#include "ui/screens/screen_controller.h"
#include "views/common/money/currencies.h"
#include "views/shop/offers/offer_screens.h"
#include "views/shop/purchases/gem_shop_screen.h"
#include "views/shop/purchases/purchase_flow.h"

namespace morvane::views {

void ShopScreensConfig::Serialize(Archive& ar) {
  ar("premiumShopScreen", premiumShopScreen);
  ar("permanentDoubleIncome", permanentDoubleIncome);
  ar("permanentIdleReward", permanentIdleReward);
  ar("permanentRemoveAds", permanentRemoveAds);
  ar("shrinesScreen", shrinesScreen);
  ar("shrinesScreenWithBonus", shrinesScreenWithBonus);
  ar("purchaseFlow", purchaseFlow);
}

static const ShopScreensConfig& Screens() { return Lifecycle::Instance()->Config().Get<ShopScreensConfig>(); }

static void OpenPremiumShop(const LinkRequest& request) {
  Menu().PushScreen(Screens().premiumShopScreen, {request.anchor, request.hidesNavigation}, request.closed);
}

static void OpenPermanentDoubleIncome(const LinkRequest& request) {
  Menu().PushScreen(Screens().permanentDoubleIncome, {}, request.closed);
}
static void OpenPermanentManager(const LinkRequest& request) {
  Menu().PushScreen(Screens().permanentIdleReward, {}, request.closed);
}
static void OpenPermanentNoAds(const LinkRequest& request) {
  Menu().PushScreen(Screens().permanentRemoveAds, {}, request.closed);
}

static void OpenShrinesScreen(const LinkRequest& request) {
  const bool hasBonus = GemRewardForVideoAdBoostConfig::Enabled();
  Menu().PopAllScreens();
  Menu().PushScreen(hasBonus ? Screens().shrinesScreenWithBonus : Screens().shrinesScreen, {}, request.closed);
}

static void ShowOfferScreen(const LinkRequest& request) {
  const SpecialOfferConfig* offer = Lifecycle::Instance()->Config().Get<SpecialOfferList>().Find(request.id);
  if (!offer) return;
  Menu().PushScreen(offer->specialOfferScreen, {offer}, [offer](bool isBought) {
    if (isBought) Menu().PushScreen(offer->specialOfferRewardScreen, {RewardsOf(*offer)});
  });
}

static void FlyGems(const PremiumPurchaseConfig& product) {
  if (!product.rewardConfig) return;
  for (const HardCurrencyReward& gems : product.rewardConfig->hardCurrencyRewards) {
    PlayFx(LookOf(gems.currencyType), ScreenPositionOf(Menu().Object()));
  }
}

void HandlePurchaseScreenFlow(const PremiumPurchaseConfig& product, std::function<void(bool)> done, bool showRewardFx) {
  if (!PremiumShopContext::Instance()->IsInitialized() || PurchaseFlow::Instance()) return;
  PurchaseFlow& flow = Templates::Instance()->Copy(Screens().purchaseFlow, Menu().GetWorld().ActiveScene());
  flow.Begin(product, [&product, done = std::move(done), showRewardFx](bool isBought) {
    if (isBought && showRewardFx) FlyGems(product);
    if (done) done(isBought);
  });
}

void AddShopLinks(ScreenLinks& links) {
  links.Add(ScreenLink::Shop, OpenPremiumShop);
  links.Add(ScreenLink::PermanentDoubleIncome, OpenPermanentDoubleIncome);
  links.Add(ScreenLink::PermanentManager, OpenPermanentManager);
  links.Add(ScreenLink::PermanentNoAds, OpenPermanentNoAds);
  links.Add(ScreenLink::SpecialOffer, ShowOfferScreen);
  links.Add(ScreenLink::Shrines, OpenShrinesScreen);
}

}  // namespace morvane::views
