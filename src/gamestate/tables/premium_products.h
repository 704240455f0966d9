#pragma once
// What is sold for money.
#include <string>
#include <vector>

#include "gamestate/rewards/reward_config.h"

namespace morvane::gamestate {

enum class PremiumPurchaseType : int32_t { NonConsumable, Consumable, Subscription };
EnumNames NamesOf(PremiumPurchaseType);

// What owning a product changes for good.
enum class PremiumBoostType : int32_t { None, NoAds, DoubleIncome, Manager_10h, XP_Manager_4h };
EnumNames NamesOf(PremiumBoostType);

struct PremiumPurchaseConfig final : Asset {
  PremiumPurchaseType purchaseType = PremiumPurchaseType::NonConsumable;
  std::string productId;  // stands in the player's purchases
  std::string iosProductId;
  std::string androidProductId;
  AssetRef<PremiumPurchaseConfig> baseConfig;  // the ordinary product of which this is a larger one on sale
  std::vector<PremiumBoostType> premiumBoosts;
  AssetRef<RewardConfig> rewardConfig;

  bool HasId(std::string_view id) const;  // its own, or a store's
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct PremiumProducts final : Asset {
  std::vector<AssetRef<PremiumPurchaseConfig>> nonConsumables;  // bought once
  std::vector<AssetRef<PremiumPurchaseConfig>> consumables;     // bought again and again

  // By its own id or a store's; null when there is none.
  const PremiumPurchaseConfig* GetConfigById(std::string_view id) const;
  std::vector<const PremiumPurchaseConfig*> All() const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::gamestate
