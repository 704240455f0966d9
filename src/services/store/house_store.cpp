#include "services/store/house_store.h"

#include <fmt/core.h>

#include <algorithm>

#include "foundation/content/problems.h"
#include "foundation/storage/record_file.h"
#include "foundation/text/language.h"

namespace morvane::services {

static const Logger kLog("HouseStore");
static const std::string kBooksFile = "storePurchases.dat";
static constexpr double kOpening = 0.5;  // seconds

// ---- prices

void StorePrices::Price::Serialize(Archive& ar) {
  ar("productId", productId);
  ar("price", price);
}

const StorePrices::Price* StorePrices::Find(std::string_view productId) const {
  const auto found = std::ranges::find(prices, productId, &Price::productId);
  return found == prices.end() ? nullptr : &*found;
}

void StorePrices::Serialize(Archive& ar) {
  ar("products", products);
  ar("currencyCode", currencyCode);
  ar("priceText", priceText);
  ar("prices", prices);
}

void StorePrices::Check(Problems& problems) const {
  if (!products) return;
  for (const PremiumPurchaseConfig* product : products->All()) {
    if (!Find(product->productId)) problems.Add("prices", product->productId + " has none");
  }
}

// ---- opening

void HouseStore::Sale::Serialize(Archive& ar) {
  ar("transactionId", transactionId);
  ar("productId", productId);
  ar("developerPayload", developerPayload);
}

void HouseStore::Books::Serialize(Archive& ar) {
  const int32_t version = ar.Version(2, "HouseStore");
  if (version == 0) return;
  ar("sales", sales);
  ar("open", open);
  if (version >= 2) return ar("owned", owned);
  std::vector<std::string> products;  // the first version stored these without their sales
  ar("owned", products);
  for (const std::string& id : products) {
    const auto sale = std::ranges::find(open, id, &Sale::productId);
    owned.push_back(sale != open.end() ? *sale : Sale{.transactionId = "house-" + id, .productId = id});
  }
}

// Damaged books are put aside. False when that fails, or when they cannot be read now but may still be good.
bool HouseStore::ReadBooks() {
  if (!files_.Exists(kBooksFile)) return true;
  const std::optional<std::string> bytes = files_.Read(kBooksFile);
  if (!bytes) return false;
  if (FromBytes(*bytes, books_)) return true;
  kLog.Error(kBooksFile + " is damaged");
  books_ = {};
  return files_.Rename(kBooksFile, kBooksFile + ".lost");
}

void HouseStore::Initialize(const std::vector<const PremiumPurchaseConfig*>& products) {
  if (!prices_) return InitializeFailed("NoProductsAvailable");
  if (!ReadBooks()) return InitializeFailed("PurchasingUnavailable");
  for (const PremiumPurchaseConfig* product : products) {
    const StorePrices::Price* price = prices_->Find(product->productId);
    if (!price) continue;
    products_.push_back({.id = product->productId,
                         .storeSpecificId = product->productId,
                         .type = product->purchaseType,
                         .price = price->price,
                         .currencyCode = prices_->currencyCode});
  }
  NamePrices();
  if (auto* languages = LanguageManager::Instance()) {
    languageChanged_ = languages->LanguageChanged.Connect([this] { NamePrices(); });
  }
  opensAt_ = clock_.SteadySeconds() + kOpening;
}

void HouseStore::NamePrices() {
  for (StoreProduct& product : products_) {
    product.priceText = prices_->priceText.Filled({fmt::format("{:.2f}", product.price)});
  }
}

void HouseStore::Update() {
  if (!opensAt_ || clock_.SteadySeconds() < *opensAt_) return;
  opensAt_.reset();
  const std::vector<Sale> open = books_.open;  // they may be confirmed on the way
  Initialized();
  for (const Sale& sale : open) Report(sale);
}

const StoreProduct* HouseStore::GetProduct(std::string_view productId) const {
  const auto found = std::ranges::find(products_, productId, &StoreProduct::id);
  return found == products_.end() ? nullptr : &*found;
}

// ---- a sale

void HouseStore::InitiatePurchase(const std::string& productId, const std::string& developerPayload) {
  const StoreProduct* product = GetProduct(productId);
  if (!product) return PurchaseFailed(productId, "ProductUnavailable");
  const auto owned = std::ranges::find(books_.owned, productId, &Sale::productId);
  if (owned != books_.owned.end()) return Report(*owned);  // the game has lost it
  questions_[productId] = developerPayload;
  Asked(*product);
}

void HouseStore::Reply(const std::string& productId, Answer answer) {
  auto question = questions_.extract(productId);
  if (!question) return;
  if (answer == Answer::Buy) return Sell(*GetProduct(question.key()), std::move(question.mapped()));
  PurchaseFailed(question.key(), answer == Answer::Cancel ? "UserCancelled" : "PaymentDeclined");
}

// It counts as sold once it stands in the books on disk. The time keeps ids unique even when the books were lost.
void HouseStore::Sell(const StoreProduct& product, std::string developerPayload) {
  Books books = books_;
  books.sales += books.sales < INT32_MAX;
  const Sale sale{fmt::format("house-{}-{}", clock_.UtcNow().Ticks(), books.sales), product.id,
                  std::move(developerPayload)};
  books.open.push_back(sale);
  if (product.type == PremiumPurchaseType::NonConsumable) books.owned.push_back(sale);
  if (!files_.Replace(kBooksFile, ToBytes(books))) return PurchaseFailed(product.id, "DiskNotWritable");
  books_ = std::move(books);
  Report(sale);
}

// Also of a product that is no longer for sale.
void HouseStore::Report(const Sale& sale) {
  PremiumShopPurchaseData report{.product = {}, .transactionId = sale.transactionId};
  report.product.id = report.product.storeSpecificId = sale.productId;
  if (const StoreProduct* product = GetProduct(sale.productId)) report.product = *product;
  if (report.product.type == PremiumPurchaseType::Subscription) {
    report.start = clock_.UtcNow();
    report.expiry = report.start.AddDays(30);
  }
  Purchased(report);
}

void HouseStore::ConfirmPurchase(const std::string& transactionId) {
  const auto isIt = [&transactionId](const Sale& sale) { return sale.transactionId == transactionId; };
  if (std::erase_if(books_.open, isIt) > 0) SaveRecord(files_, kBooksFile, books_);
}

}  // namespace morvane::services
