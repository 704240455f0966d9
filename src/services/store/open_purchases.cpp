#include "services/store/open_purchases.h"

#include <algorithm>

#include "foundation/base/log.h"
#include "gamestate/transactions/purchases.h"
#include "rules/heroes/reward_creation.h"

namespace morvane::services {

static const Logger kLog("PurchaseFallbackContext");
static constexpr double kRetry = 10;  // seconds
// Once, and once more after a restore. A purchase that the server refuses would force one restore after the other.
static constexpr int32_t kMostRecords = 2;

void OpenPurchases::Add(std::shared_ptr<Purchase> paid) {
  const auto isIt = [&](const Entry& entry) {
    return entry.purchase->report.transactionId == paid->report.transactionId;
  };
  const auto known = std::ranges::find_if(entries_, isIt);
  if (known != entries_.end()) {  // the player asked for it again, and watches the new request
    paid->state = known->purchase->state;
    known->purchase = std::move(paid);
    return;
  }
  Entry& entry = entries_.emplace_back();
  entry.isReported = !paid->product;
  entry.purchase = std::move(paid);
}

void OpenPurchases::Settle(const MainConfig& config) {
  if (!db_.IsReady() || db_.LatestLiveTransaction() == 0) return;
  int reported = 0;
  for (Entry& entry : entries_) reported += std::exchange(entry.isReported, false);
  if (reported > 0) kLog.Info("Handling " + std::to_string(reported) + " pending purchases!");
  for (auto entry = entries_.begin(); entry != entries_.end();) {
    entry = Settle(*entry, config) ? entries_.erase(entry) : std::next(entry);
  }
}

static const PremiumPurchaseConfig* FindProduct(const Purchase& purchase, const MainConfig& config) {
  const auto* products = config.Find<PremiumProducts>();
  if (purchase.product || !products) return purchase.product;
  const PremiumPurchaseConfig* product = products->GetConfigById(purchase.report.product.storeSpecificId);
  return product ? product : products->GetConfigById(purchase.report.product.id);
}

// True when nothing more is to be done in this run. What is not confirmed comes back with the next one.
bool OpenPurchases::Settle(Entry& entry, const MainConfig& config) {
  Purchase& purchase = *entry.purchase;
  const std::string& id = purchase.report.transactionId;
  if (IsLost(purchase)) purchase.state = Purchase::State::Paid;

  if (purchase.state == Purchase::State::Recorded) {
    if (entry.isAcknowledged) CompletePurchase(purchase);
    if (!entry.isAcknowledged && !entry.acknowledgement) AwaitAcknowledgement(entry);  // a restore has ended the wait
    return entry.isAcknowledged;
  }
  const PremiumPurchaseConfig* product = FindProduct(purchase, config);
  if (!product) {
    kLog.Error("Purchase " + id + " stays open: there is no product " + purchase.report.product.id);
    return true;
  }
  if (entry.records == kMostRecords) {
    kLog.Warn("Purchase " + id + " stays open: two restores have taken it away");
    return true;
  }
  if (clock_.SteadySeconds() >= entry.retriesAt) Record(entry, *product, config);
  return false;
}

// Whether the progress in which it was recorded has been replaced. Subscriptions leave no trace there.
bool OpenPurchases::IsLost(const Purchase& purchase) const {
  return purchase.state == Purchase::State::Recorded &&
         purchase.report.product.type != PremiumPurchaseType::Subscription &&
         !db_.Live().inventory.premiumPurchases.ContainsTransactionId(purchase.report.transactionId);
}

void OpenPurchases::Record(Entry& entry, const PremiumPurchaseConfig& product, const MainConfig& config) {
  Purchase& purchase = *entry.purchase;
  const PremiumShopPurchaseData& report = purchase.report;
  const StoreProduct& sold = report.product;
  RewardsContainer rewards;
  if (product.rewardConfig) rewards = CreateRewardsContainer(*product.rewardConfig, config, db_.Live(), random_);

  PremiumPurchaseTransaction_v3 record;
  record.storeId = store_.Number();
  record.timestamp = clock_.UtcNow();
  record.SetPrice(sold.id, static_cast<float>(sold.price), sold.currencyCode);
  if (product.purchaseType != PremiumPurchaseType::Subscription) {
    record.AddPurchase(report.transactionId, product.productId, sold.storeSpecificId,
                       product.purchaseType == PremiumPurchaseType::NonConsumable, std::move(rewards));
    if (!purchase.product)
      kLog.Info("Apply Transaction for Purchase: " + report.transactionId + " " + sold.storeSpecificId);
  } else if (purchase.product) {  // one that is reported again has been told already
    record.AddSubscription(report.transactionId, product.productId, sold.storeSpecificId, report.start, report.expiry,
                           report.autoRenew, std::move(rewards));
  }

  if (!db_.ApplyTransaction(std::move(record))) {
    entry.retriesAt = clock_.SteadySeconds() + kRetry;
    return;
  }
  ++entry.records;
  purchase.state = Purchase::State::Recorded;
  AwaitAcknowledgement(entry);
}

void OpenPurchases::AwaitAcknowledgement(Entry& entry) {
  entry.isAcknowledged = false;
  entry.acknowledgement =
      acknowledged_.AddCallback(db_.LatestLiveTransaction(), [&entry] { entry.isAcknowledged = true; });
}

void OpenPurchases::CompletePurchase(Purchase& purchase) {
  kLog.Info("Completing purchase after sync: " + purchase.report.transactionId + " " + purchase.report.product.id);
  store_.ConfirmPurchase(purchase.report.transactionId);
  purchase.state = Purchase::State::Confirmed;
}

}  // namespace morvane::services
