#pragma once
// A product of any kind, with the button that says its price and buys it.
#include "gamestate/tables/premium_products.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/screens/screen.h"

namespace morvane::views {

class PurchaseEntry final : public Component {
 public:
  Signal<> Purchased;

  void SetProduct(AssetRef<PremiumPurchaseConfig> product) { purchaseConfig_ = product; }  // before its first frame
  void Serialize(Archive& ar) override;

 private:
  void Start() override;
  void Update() override;
  void Buy();

  AssetRef<PremiumPurchaseConfig> purchaseConfig_;
  Part<StatefulButton> buyButton_;
  Part<LocalizableText> gems_, baseGems_;  // what it holds, and what it would without the sale
  Part<SceneObject> owned_;                // in place of the button, once the player has it for good
  bool showRewardFx_ = true;
  bool priceSet_ = false;
};

// A box about one product that is bought once. It goes when that is done.
class NonConsumablePurchaseScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  Part<PurchaseEntry> entry_;
};

}  // namespace morvane::views
