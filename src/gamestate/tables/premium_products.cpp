#include "gamestate/tables/premium_products.h"

#include <algorithm>

#include "foundation/content/problems.h"

namespace morvane::gamestate {

EnumNames NamesOf(PremiumPurchaseType) {
  static constexpr const char* kNames[] = {"NonConsumable", "Consumable", "Subscription"};
  return MakeNames(kNames);
}
EnumNames NamesOf(PremiumBoostType) {
  static constexpr const char* kNames[] = {"None", "NoAds", "DoubleIncome", "Manager_10h", "XP_Manager_4h"};
  return MakeNames(kNames);
}

bool PremiumPurchaseConfig::HasId(std::string_view id) const {
  return !id.empty() && (id == productId || id == androidProductId || id == iosProductId);
}
void PremiumPurchaseConfig::Serialize(Archive& ar) {
  ar("purchaseType", purchaseType);
  ar.Id("productId", productId);
  ar("iosProductId", iosProductId);
  ar("androidProductId", androidProductId);
  ar.Optional("baseConfig", baseConfig);
  ar("premiumBoosts", premiumBoosts);
  ar("rewardConfig", rewardConfig);
}
void PremiumPurchaseConfig::Check(Problems& problems) const {
  CheckReward(problems, "rewardConfig", rewardConfig, 3);
  if (!rewardConfig) return;
  for (const CurrencyReward& reward : rewardConfig->currencyRewards) {
    if (std::ranges::count(rewardConfig->currencyRewards, reward.currencyType, &CurrencyReward::currencyType) > 1) {
      problems.Add("rewardConfig", "holds a currency twice");
    }
  }
}

const PremiumPurchaseConfig* PremiumProducts::GetConfigById(std::string_view id) const {
  for (const auto* products : {&nonConsumables, &consumables}) {
    for (const auto& product : *products) {
      if (product->HasId(id)) return product.Get();
    }
  }
  return nullptr;
}
std::vector<const PremiumPurchaseConfig*> PremiumProducts::All() const {
  std::vector<const PremiumPurchaseConfig*> all;
  for (const auto* products : {&nonConsumables, &consumables}) {
    for (const auto& product : *products) all.push_back(product.Get());
  }
  return all;
}
void PremiumProducts::Serialize(Archive& ar) {
  ar("nonConsumables", nonConsumables);
  ar("consumables", consumables);
}
void PremiumProducts::Check(Problems& problems) const {
  for (const PremiumPurchaseConfig* product : All()) {
    for (const std::string& id : {product->productId, product->androidProductId, product->iosProductId}) {
      if (!id.empty() && GetConfigById(id) != product) problems.Add("two products have the id " + id);
    }
  }
}

}  // namespace morvane::gamestate
