#pragma once
// Opens the screens of the shop, in any scene, and is the one gate through which a purchase begins. Other topics come
// here by `ScreenLink`.
#include <functional>

#include "gamestate/tables/premium_products.h"
#include "views/common/screen_links.h"

namespace morvane::ui {
class IScreen;
}

namespace morvane::views {

class GemShopScreen;
class NonConsumablePurchaseScreen;
class PurchaseFlow;

// A section of the main configuration.
struct ShopScreensConfig final : Asset {
  TemplateRef<GemShopScreen> premiumShopScreen;
  TemplateRef<NonConsumablePurchaseScreen> permanentDoubleIncome, permanentIdleReward, permanentRemoveAds;
  TemplateRef<IScreen> shrinesScreen, shrinesScreenWithBonus;
  TemplateRef<PurchaseFlow> purchaseFlow;
  void Serialize(Archive& ar) override;
};

// Does nothing while the store is not ready, or another purchase runs. Else `done` hears whether the player has it now,
// unless the scene ends first.
void HandlePurchaseScreenFlow(const PremiumPurchaseConfig& product, std::function<void(bool)> done, bool showRewardFx);

// Once, when the game starts.
void AddShopLinks(ScreenLinks& links);

}  // namespace morvane::views
