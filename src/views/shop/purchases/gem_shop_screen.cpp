#include "views/shop/purchases/gem_shop_screen.h"

#include "engine/widgets/scroll_view.h"
#include "rules/shop/gem_sale.h"
#include "views/common/hud/navigation.h"

namespace morvane::views {

void GemShopScreen::OnShow(bool firstTime) {
  config.hideNavBar ? NotifyAll(HideNavigation{}) : NotifyAll(ShowNavigation{});
  ShowSale(ShopSaleManager::DefaultGemsHasUpsell(*Clock::Instance()));
  if (!firstTime) return;
  bar_->SetActive(!config.hideNavBar);
  Listen(shopNavigationSubUi_->OnScreenChange, [this] { Close(); });
  if (config.anchor != ShopAnchor::None) Run(Snap());
}

void GemShopScreen::OnHide(bool) {
  if (config.hideNavBar) NotifyAll(ShowNavigation{});
}

void GemShopScreen::ShowSale(bool runs) {
  gemPurchaseUi_->SetActive(!runs);
  gemPurchaseUiUpSell_->SetActive(runs);
  if (runs) saleText_->SetText(ShopSaleManager::GetDefaultGemSaleText(defaultSaleText_.LocalizedText()));
}

// A sale may end before the player's eyes. One that begins waits for his next visit.
void GemShopScreen::Update() {
  if (!gemPurchaseUiUpSell_->IsActive()) return;
  const Clock& clock = *Clock::Instance();
  upSellTimer_->Show(ShopSaleManager::GetDefaultGemsSaleDuration(clock));
  if (!ShopSaleManager::DefaultGemsHasUpsell(clock)) ShowSale(false);
}

Routine GemShopScreen::Snap() {
  co_await NextFrame();
  co_await EndOfFrame();  // all has its size by then
  const Widget& target = config.anchor == ShopAnchor::Gems ? *gemAnchor_ : *permanentAnchor_;
  ScrollView& view = *content_->Object().Get<ScrollView>();
  view.ScrollTo(view.Position() + target.Area().y - content_->Area().y);
}

void GemShopScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("gemPurchaseUi", gemPurchaseUi_);
  ar("gemPurchaseUiUpSell", gemPurchaseUiUpSell_);
  ar("saleText", saleText_);
  ar("defaultSaleText", defaultSaleText_);
  ar("upSellTimer", upSellTimer_);
  ar("shopNavigationSubUi", shopNavigationSubUi_);
  ar("content", content_);
  ar("gemAnchor", gemAnchor_);
  ar("permanentAnchor", permanentAnchor_);
  ar("bar", bar_);
}

}  // namespace morvane::views
