#include "rules/dungeon/economy/premium_boosts.h"

namespace morvane::rules {

bool PremiumBoostManager::HasBoost(PremiumBoostType type) const {
  return owned_.Get(db_, [this] { return FindOwned(); }).test(static_cast<size_t>(type));
}

PremiumBoostManager::Boosts PremiumBoostManager::FindOwned() const {
  Boosts owned;
  for (const PremiumPurchaseEntry& bought : db_.Live().inventory.premiumPurchases.nonConsumables) {
    const PremiumPurchaseConfig* product = products_.GetConfigById(bought.productId);
    if (!product) continue;
    for (const PremiumBoostType boost : product->premiumBoosts) owned.set(static_cast<size_t>(boost));
  }
  return owned;
}

}  // namespace morvane::rules
