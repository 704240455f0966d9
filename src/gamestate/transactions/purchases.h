#pragma once
// What was bought for money in a store.
#include "foundation/base/event_bus.h"
#include "gamestate/transactions/action.h"

namespace morvane::gamestate {

// Published once for each purchase, for those who count sales.
struct PremiumPurchaseTracked {
  std::string productId;  // as the store calls it
  float price = 0;
  std::string currency;
};

struct PremiumPurchaseData {
  std::string productId;
  std::string storeProductId;
  std::string transactionId;  // the store's
  std::string type;           // "NonConsumable", "Consumable" or "Subscription"
  int32_t start = 0;          // of a subscription, in unix seconds
  int32_t expiry = 0;
  bool autoRenew = false;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    if (ar.IsJson()) ar("tid", transactionId);
    ar("pid", productId);
    ar("spid", storeProductId);
    if (!ar.IsJson()) ar("tid", transactionId);
    ar("ty", type);
    ar("st", start);
    ar("ex", expiry);
    ar("ar", autoRenew);
    ar("rew", rewards);
  }
};

// However often the store reports a purchase, it is granted once. The first version only recorded what was bought.
template <int32_t RewardRule>
struct PremiumPurchase {
  int32_t storeId = 0;
  DateTime timestamp;
  std::vector<PremiumPurchaseData> purchases;
  float trackingPrice = 0;
  std::string trackingCurrency;
  std::string trackingPid;

  void AddPurchase(const std::string& transactionId, const std::string& productId, const std::string& storeProductId,
                   bool nonConsumable, Shared<RewardsContainer> rewards) {
    purchases.push_back({.productId = productId,
                         .storeProductId = storeProductId,
                         .transactionId = transactionId,
                         .type = nonConsumable ? "NonConsumable" : "Consumable",
                         .rewards = std::move(rewards)});
  }
  void AddSubscription(const std::string& transactionId, const std::string& productId,
                       const std::string& storeProductId, DateTime start, DateTime end, bool autoRenew,
                       Shared<RewardsContainer> rewards) {
    purchases.push_back({productId, storeProductId, transactionId, "Subscription", ToUnixtime(start), ToUnixtime(end),
                         autoRenew, std::move(rewards)});
  }
  void SetPrice(const std::string& storeProductId, float price, const std::string& currency) {
    trackingPid = storeProductId;
    trackingPrice = price;
    trackingCurrency = currency;
  }

  void Serialize(Archive& ar) {
    ar("sid", storeId);
    ar("time", timestamp);
    ar("pu", purchases);
    ar("tp", trackingPrice);
    ar("tc", trackingCurrency);
    ar("tpid", trackingPid);
  }
  void SerializeJson(Archive& ar) {
    ar("sid", storeId);
    ar("pu", purchases);
    ar("time", timestamp);
    ar("tc", trackingCurrency);
    ar("tp", trackingPrice);
    ar("tpid", trackingPid);
  }
  void Apply(GameDatabase& db, bool again) const {
    InventoryPremiumPurchases& bought = db.inventory.premiumPurchases;
    const auto isNew = [&](const PremiumPurchaseData& purchase) {
      return !bought.ContainsTransactionId(purchase.transactionId);
    };
    const bool anyNew = std::ranges::any_of(purchases, isNew);
    for (const PremiumPurchaseData& purchase : purchases) {
      if (purchase.type == "Subscription" || !isNew(purchase)) continue;
      if (purchase.type == "NonConsumable") {
        bought.AddNonConsumable(purchase.productId, purchase.transactionId, timestamp);
      } else {
        bought.AddConsumable(purchase.productId, purchase.transactionId, timestamp);
      }
      if (RewardRule > 0) purchase.rewards->ApplyRewards(db, RewardRule);
    }
    if (anyNew && !again) NotifyAll(PremiumPurchaseTracked{trackingPid, trackingPrice, trackingCurrency});
  }
};
using PremiumPurchaseTransaction = PremiumPurchase<0>;
using PremiumPurchaseTransaction_v2 = PremiumPurchase<2>;
using PremiumPurchaseTransaction_v3 = PremiumPurchase<3>;

}  // namespace morvane::gamestate
