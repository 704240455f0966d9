#include "views/modes/labyrinth/shop/offers.h"

#include "rules/heroes/roster/hero_manager.h"
#include "views/common/hud/shop_navigation.h"
#include "views/common/money/currencies.h"

namespace morvane::views {

void LabyrinthShopItemView::SetItemConfig(const LabyrinthShopBaseItem& offer) {
  const int32_t left = LabyrinthShop().RemainingStock(offer);
  if (itemNameText_) itemNameText_->SetText(offer.HeaderText());
  stockSizeText_->SetText(left, offer.stockSize);
  itemImage_->sprite = offer.Image();
  if (offer.FrameRarity() != Rarity::Unknown) {
    if (const HeroRarityConfig* rarity = Rules().heroes.tables.GetConfig(offer.FrameRarity())) {
      itemFrame_->sprite = rarity->cardFrame;
      itemFrame_->color = rarity->color;
    }
  }
  lockedImage_->SetActive(left == 0);
  greyscale_->grey = left == 0 ? 0.75f : 0;
}

void LabyrinthShopItemView::Serialize(Archive& ar) {
  ar.Optional("itemNameText", itemNameText_);
  ar("stockSizeText", stockSizeText_);
  ar("itemImage", itemImage_);
  ar("itemFrame", itemFrame_);
  ar("lockedImage", lockedImage_);
  ar("greyscale", greyscale_);
}

void LabyrinthShopPrice::Show(const LabyrinthShopBaseItem& offer) const {
  ancientCoinCostText_->SetText(offer.ancientCoinCost);
  gemCostText_->SetText(offer.gemCost);
  ancientCoinCostText_->Object().SetActive(offer.gemCost <= 0);
  gemCostText_->Object().SetActive(offer.gemCost > 0);
}

void LabyrinthShopPrice::Serialize(Archive& ar) {
  ar("ancientCoinCostText", ancientCoinCostText_);
  ar("gemCostText", gemCostText_);
}

// ---- on its shelf

void LabyrinthShopEntry::OnShow(const LabyrinthShopBaseItem& offer) {
  itemView_->SetItemConfig(offer);
  price_->Show(offer);
  const bool isInStock = LabyrinthShop().IsInStock(offer);
  button_->Object().SetActive(isInStock);
  button_->SetState(LabyrinthShop().CanPurchase(offer));
  soldOutLine_->SetActive(!isInStock);
}

void LabyrinthShopEntry::Serialize(Archive& ar) {
  ar("itemView", itemView_);
  ar("price", price_);
  ar("button", button_);
  ar("soldOutLine", soldOutLine_);
}

// ---- the question

// The player may come back from the shop that sells gems.
void LabyrinthShopConfirmScreen::OnShow(bool firstTime) {
  if (!config.itemConfig) return;
  const LabyrinthShopBaseItem& offer = *config.itemConfig;
  purchaseBtn_->SetState(LabyrinthShop().CanPurchase(offer));
  if (!firstTime) return;
  headerText_->SetText(offer.HeaderText());
  descriptionText_->SetText(offer.descriptionText.LocalizedText());
  itemView_->SetItemConfig(offer);
  price_->Show(offer);
  purchaseBtn_->mustBeRead = true;
  Listen(purchaseBtn_->Clicked, [this] { Confirm(); });
  Listen(purchaseBtn_->DisabledClicked, [this] { Confirm(); });
}

void LabyrinthShopConfirmScreen::Confirm() {
  const LabyrinthShopManager shop = LabyrinthShop();
  const LabyrinthShopBaseItem& offer = *config.itemConfig;
  if (!shop.IsInStock(offer)) return ShowNotInStock(shop.GetShopRefreshTimeSpan());
  if (!shop.HasEnoughAncientCoins(offer)) return ShowNotEnough(LookOf(InventoryItemType::AncientCoin));
  shop.HasEnoughGems(offer) ? Close(true) : OfferGems();
}

void LabyrinthShopConfirmScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("headerText", headerText_);
  ar("descriptionText", descriptionText_);
  ar("itemView", itemView_);
  ar("price", price_);
  ar("purchaseBtn", purchaseBtn_);
}

}  // namespace morvane::views
