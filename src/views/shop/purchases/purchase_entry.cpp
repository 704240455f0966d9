#include "views/shop/purchases/purchase_entry.h"

#include "rules/dungeon/game_rules.h"
#include "services/store/premium_shop.h"
#include "views/shop/openers.h"

namespace morvane::views {

static int32_t CountGems(const PremiumPurchaseConfig& product) {
  int32_t gems = 0;
  if (!product.rewardConfig) return gems;
  for (const HardCurrencyReward& reward : product.rewardConfig->hardCurrencyRewards) {
    if (reward.currencyType == HardCurrencyType::Gems) gems += reward.amount;
  }
  return gems;
}

void PurchaseEntry::Start() {
  if (!purchaseConfig_) return SetEnabled(false);
  if (gems_) gems_->SetText(CountGems(*purchaseConfig_));
  if (baseGems_ && purchaseConfig_->baseConfig) baseGems_->SetText(CountGems(*purchaseConfig_->baseConfig));
  Listen(buyButton_->Clicked, [this] { Buy(); });
}

void PurchaseEntry::Update() {
  if (const StoreProduct* product =
          priceSet_ ? nullptr : PremiumShopContext::Instance()->GetProduct(*purchaseConfig_)) {
    buyButton_->Text()->SetWords(product->priceText);
    priceSet_ = true;
  }
  if (!owned_) return;
  const GameRules& game = Rules();
  const bool isOwned = game.db.Live().inventory.premiumPurchases.HasPurchasedNonConsumable(
      game.Section<PremiumProducts>(), *purchaseConfig_);
  owned_->SetActive(isOwned);
  buyButton_->Object().SetActive(!isOwned);
}

void PurchaseEntry::Buy() {
  const auto done = [entry = Ref<PurchaseEntry>(this)](bool isBought) {
    if (entry && isBought) entry->Purchased();
  };
  HandlePurchaseScreenFlow(*purchaseConfig_, done, showRewardFx_);
}

void PurchaseEntry::Serialize(Archive& ar) {
  ar.Optional("purchaseConfig", purchaseConfig_);
  ar("buyButton", buyButton_);
  ar.Optional("gems", gems_);
  ar.Optional("baseGems", baseGems_);
  ar.Optional("owned", owned_);
  ar("showRewardFx", showRewardFx_);
}

void NonConsumablePurchaseScreen::OnShow(bool firstTime) {
  if (firstTime) Listen(entry_->Purchased, [this] { Close(); });
}

void NonConsumablePurchaseScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("entry", entry_);
}

}  // namespace morvane::views
