#pragma once
// What the game expects of a store that sells for money. It keeps each purchase open until the game confirms it, and
// reports those that are still open at every start. All signals come on the main thread, perhaps inside the call.
#include <string>
#include <string_view>
#include <vector>

#include "foundation/base/signal.h"
#include "gamestate/tables/premium_products.h"

namespace morvane::services {

struct StoreProduct {
  std::string id;               // the game's
  std::string storeSpecificId;  // the store's own
  PremiumPurchaseType type = PremiumPurchaseType::Consumable;
  double price = 0;
  std::string priceText;
  std::string currencyCode;
};

// The report of something that was paid for.
struct PremiumShopPurchaseData {
  StoreProduct product;
  std::string transactionId;
  DateTime start = {}, expiry = {};  // of a subscription
  bool autoRenew = false;
};

class Store {
 public:
  virtual ~Store() = default;

  Signal<> Initialized;
  Signal<const std::string& /*reason*/> InitializeFailed;
  Signal<const PremiumShopPurchaseData&> Purchased;
  Signal<const std::string& /*productId*/, const std::string& /*reason*/> PurchaseFailed;

  virtual int32_t Number() const = 0;  // by which the server knows it
  virtual void Initialize(const std::vector<const PremiumPurchaseConfig*>& products) = 0;
  virtual const StoreProduct* GetProduct(std::string_view productId) const = 0;  // null when it sells none
  virtual void InitiatePurchase(const std::string& productId, const std::string& developerPayload) = 0;
  virtual void ConfirmPurchase(const std::string& transactionId) = 0;
};

}  // namespace morvane::services
