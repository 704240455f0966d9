#include "services/store/premium_shop.h"

#include "foundation/base/log.h"
#include "foundation/storage/json_archive.h"

namespace morvane::services {
namespace {

const Logger kLog("PremiumShopContext");

// Goes to the store with each purchase, so that the server can tell whose it is.
struct DeveloperPayload {
  std::string userId;
  std::string stage = "live";

  void Serialize(Archive& ar) {
    ar("userId", userId);
    ar("stage", stage);
  }
};

void Fail(Purchase& purchase, const std::string& reason) {
  kLog.Info("InitiatePurchase Success: False");
  purchase.state = Purchase::State::Failed;
  purchase.failure = reason;
}

}  // namespace

PremiumShopContext::PremiumShopContext(Store& store, TransactionDBManager& db, TransactionWaitUtil& acknowledged,
                                       const Clock& clock, Random& random)
    : store_(store), db_(db), open_(store, db, acknowledged, clock, random) {
  connections_.push_back(store.Initialized.Connect([this] { isInitialized_ = true; }));
  connections_.push_back(store.InitializeFailed.Connect(
      [](const std::string& reason) { kLog.Error("The store does not start: " + reason); }));
  connections_.push_back(store.Purchased.Connect(std::bind_front(&PremiumShopContext::OnPurchased, this)));
  connections_.push_back(store.PurchaseFailed.Connect(std::bind_front(&PremiumShopContext::OnPurchaseFailed, this)));
}

void PremiumShopContext::UseConfig(const MainConfig& config) {
  const bool isFirst = !std::exchange(config_, &config);
  const auto* products = config.Find<PremiumProducts>();
  if (isFirst && products) store_.Initialize(products->All());
}

void PremiumShopContext::Update() {
  if (isInitialized_) open_.Settle(*config_);
}

const StoreProduct* PremiumShopContext::GetProduct(const PremiumPurchaseConfig& product) const {
  return isInitialized_ ? store_.GetProduct(product.productId) : nullptr;
}

std::shared_ptr<const Purchase> PremiumShopContext::InitiatePurchase(const PremiumPurchaseConfig& product) {
  kLog.Info("HandlePurchaseFlow");
  const auto purchase = std::make_shared<Purchase>();
  purchase->product = &product;
  if (!isInitialized_) {
    Fail(*purchase, "PurchasingUnavailable");
  } else if (!asked_.emplace(product.productId, purchase).second) {
    Fail(*purchase, "ExistingPurchasePending");
  } else {
    const DeveloperPayload payload{db_.Live().user.userId.value_or("")};
    store_.InitiatePurchase(product.productId, ToJson(payload).value_or(""));
  }
  return purchase;
}

void PremiumShopContext::OnPurchased(const PremiumShopPurchaseData& report) {
  auto asked = asked_.extract(report.product.id);
  const std::shared_ptr<Purchase> purchase = asked ? asked.mapped() : std::make_shared<Purchase>();
  purchase->report = report;
  purchase->state = Purchase::State::Paid;
  open_.Add(purchase);
  if (!asked) return;
  kLog.Info("InitiatePurchase Success: True");
  kLog.Info("Apply Transaction");
  Update();
}

void PremiumShopContext::OnPurchaseFailed(const std::string& productId, const std::string& reason) {
  if (auto asked = asked_.extract(productId)) return Fail(*asked.mapped(), reason);
  kLog.Info("A purchase of " + productId + " has failed: " + reason);
}

}  // namespace morvane::services
