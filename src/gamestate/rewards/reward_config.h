#pragma once
// Rewards as designers write them. `rules/heroes` turns them into bundles, since gear is drawn at random.
#include <string>
#include <vector>

#include "foundation/base/random.h"
#include "foundation/content/asset.h"
#include "gamestate/tables/currency_types.h"
#include "gamestate/tables/hero_types.h"

namespace morvane::gamestate {

struct GearItemConfig;

// Also what the studio's messages give away, in their stored form.
struct ItemReward {
  InventoryItemType itemType = InventoryItemType::Unknown;
  int32_t amount = 0;
  void Serialize(Archive& ar);
};
struct CurrencyReward {
  InventoryCurrencyType currencyType = InventoryCurrencyType::Unknown;
  double amount = 0;  // stored without its fraction
  void Serialize(Archive& ar);
};
struct HardCurrencyReward {
  HardCurrencyType currencyType = HardCurrencyType::Unknown;
  int32_t amount = 0;
  void Serialize(Archive& ar);
};
struct HeroReward {
  std::string heroId;
  Rarity rarity = Rarity::Unknown;
  int32_t level = 0;
  void Serialize(Archive& ar);
};
// Any item, so many rarities above what the gear shop sells at the time.
struct GearDynamicReward {
  int32_t rarityShift = 0;
  void Serialize(Archive& ar);
};

struct RewardConfig final : Asset {
  std::vector<ItemReward> itemRewards;
  std::vector<CurrencyReward> currencyRewards;
  std::vector<HardCurrencyReward> hardCurrencyRewards;
  std::vector<HeroReward> heroRewards;
  std::vector<GearDynamicReward> gearDynamicRewards;
  std::vector<AssetRef<GearItemConfig>> gearSpecificRewards;
  void Serialize(Archive& ar) override;
};

// For the `Check` of whoever gives the reward away: the rule by which its transaction applies it (see
// `RewardsContainer`) must know all that it holds, or the player gets less than he is shown.
void CheckReward(Problems& problems, std::string_view field, const AssetRef<RewardConfig>& reward, int32_t rule);

// Rewards that are drawn by tickets, at most one of each group.
struct DynamicRewardConfig final : Asset {
  struct DynamicRewardItem {
    int32_t tickets = 1;
    std::string groupingId;
    AssetRef<RewardConfig> reward;
    void Serialize(Archive& ar);
  };
  int32_t rewardsGiven = 1;
  std::vector<DynamicRewardItem> dynamicRewardItems;

  // Fewer than `rewardsGiven` when there are not enough groups.
  std::vector<AssetRef<RewardConfig>> GetRewards(Random& random) const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::gamestate
