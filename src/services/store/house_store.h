#pragma once
// The store of a desktop, where there is no other. It charges no money, and otherwise behaves like one that does.
// It has no looks: somebody puts its question to the player, and replies whenever he likes.
//
//   Connection c = store.Asked.Connect([&](const StoreProduct& product) { store.Reply(product.id, Answer::Buy); });
#include <map>
#include <optional>

#include "foundation/base/one.h"
#include "foundation/storage/files.h"
#include "foundation/text/text.h"
#include "foundation/time/clock.h"
#include "services/store/store.h"

namespace morvane::services {

// A section of the main configuration.
struct StorePrices final : Asset {
  struct Price {
    std::string productId;
    double price = 0;
    void Serialize(Archive& ar);
  };
  AssetRef<PremiumProducts> products;  // each of which needs one
  std::string currencyCode;
  LocalizableTextProperty priceText;
  std::vector<Price> prices;

  const Price* Find(std::string_view productId) const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

class HouseStore final : public Store, public One<HouseStore> {
 public:
  static constexpr int32_t kNumber = 0;

  // Without prices it does not start.
  HouseStore(const StorePrices* prices, Files& files, const Clock& clock)
      : prices_(prices), files_(files), clock_(clock) {}

  void Update();  // once a frame

  enum class Answer { Buy, Cancel, Decline };
  Signal<const StoreProduct&> Asked;
  void Reply(const std::string& productId, Answer answer);  // only the first reply to a question counts

  struct Sale {
    std::string transactionId;
    std::string productId;
    std::string developerPayload;
    void Serialize(Archive& ar);
  };
  const std::vector<Sale>& OpenSales() const { return books_.open; }

  int32_t Number() const override { return kNumber; }
  void Initialize(const std::vector<const PremiumPurchaseConfig*>& products) override;
  const StoreProduct* GetProduct(std::string_view productId) const override;
  void InitiatePurchase(const std::string& productId, const std::string& developerPayload) override;
  void ConfirmPurchase(const std::string& transactionId) override;

 private:
  // What its file holds.
  struct Books {
    int32_t sales = 0;
    std::vector<Sale> open;
    std::vector<Sale> owned;  // of products that are sold once: whoever asks for one again gets it back
    void Serialize(Archive& ar);
  };
  bool ReadBooks();
  void NamePrices();  // in the player's language
  void Sell(const StoreProduct& product, std::string developerPayload);
  void Report(const Sale& sale);

  const StorePrices* const prices_;
  Files& files_;
  const Clock& clock_;
  std::optional<double> opensAt_;  // by the steady clock
  std::vector<StoreProduct> products_;
  Connection languageChanged_;
  std::map<std::string, std::string> questions_;  // the payload of each product that it has asked about
  Books books_;
};

}  // namespace morvane::services
