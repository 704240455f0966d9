#pragma once
// The stall that sells gems, more of them during a sale, and what is bought once.
#include "views/common/countdown.h"
#include "views/common/hud/shop_navigation.h"
#include "views/shop/purchases/purchase_entry.h"

namespace morvane::views {

struct GemShopConfig {
  ShopAnchor anchor = ShopAnchor::None;
  bool hideNavBar = false;
};

class GemShopScreen final : public CloseableScreen<GemShopConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void Update() override;
  void ShowSale(bool runs);
  Routine Snap();

  Part<SceneObject> gemPurchaseUi_, gemPurchaseUiUpSell_;
  Part<LocalizableText> saleText_;
  LocalizableTextProperty defaultSaleText_;
  Part<Countdown> upSellTimer_;
  Part<ShopNavigationSubUI> shopNavigationSubUi_;
  Part<Widget> content_, gemAnchor_, permanentAnchor_;
  Part<SceneObject> bar_;  // leaves room for the one at the lower edge
};

}  // namespace morvane::views
