#pragma once
// The game's side of the store, for as long as the process lives. It knows no scene and calls nobody back: a purchase
// goes its way whether anybody still watches it or not.
//
//   const std::shared_ptr<const Purchase> purchase = shop.InitiatePurchase(gemPack);
//   co_await Until([&] { return purchase->state != Purchase::State::Asked; });
#include <map>

#include "services/store/open_purchases.h"

namespace morvane::services {

class PremiumShopContext : public One<PremiumShopContext> {
 public:
  PremiumShopContext(Store& store, TransactionDBManager& db, TransactionWaitUtil& acknowledged, const Clock& clock,
                     Random& random);

  void UseConfig(const MainConfig& config);  // at every boot. The first one starts the store
  void Update();                             // once a frame

  bool IsInitialized() const { return isInitialized_; }
  const StoreProduct* GetProduct(const PremiumPurchaseConfig& product) const;  // null until the store knows it
  std::shared_ptr<const Purchase> InitiatePurchase(const PremiumPurchaseConfig& product);
  size_t CountOpenPurchases() const { return open_.Count(); }

 private:
  void OnPurchased(const PremiumShopPurchaseData& report);
  void OnPurchaseFailed(const std::string& productId, const std::string& reason);

  Store& store_;
  const TransactionDBManager& db_;
  const MainConfig* config_ = nullptr;
  bool isInitialized_ = false;
  std::map<std::string, std::shared_ptr<Purchase>> asked_;  // by product
  OpenPurchases open_;
  std::vector<Connection> connections_;
};

}  // namespace morvane::services
