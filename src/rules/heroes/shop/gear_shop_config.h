#pragma once
// What the gear shop sells, which follows the dungeons that the player has opened.
#include <set>
#include <string>
#include <vector>

#include "gamestate/records/game_database.h"
#include "gamestate/tables/gear_config.h"

namespace morvane::rules {

struct GearShopConfig final : Asset {
  struct RarityBalance {
    std::string dungeonId;
    GearRarity gearRarity = GearRarity::None;
    void Serialize(Archive& ar);
  };
  // XP, valor or material, once for gold and once for gems.
  struct CurrencyBalance {
    std::string dungeonId;
    InventoryCurrencyType currencyType = InventoryCurrencyType::Unknown;
    InventoryItemType itemType = InventoryItemType::Unknown;
    int32_t amount = 0;
    int32_t goldCost = 0;
    int32_t gemCost = 0;

    RewardsContainer GetReward(const GameDatabase& db) const;
    CostsContainer GetCostGold(float costModifier) const;
    CostsContainer GetCostGems(float costModifier) const;
    void Serialize(Archive& ar);
  };
  int32_t restockTimeDays = 2;
  int32_t restockGemCost = 200;
  int32_t crudeSlotCount = 4;          // items for gold, while the player finds crude ones
  int32_t currentRaritySlotCount = 6;  // later
  int32_t lowerRaritySlotCount = 2;
  int32_t gemSlotCount = 4;
  float gearEpicSaleMultiplier = 0.8f;
  float currencySaleMultiplier = 0.9f;
  // By dungeon, in the order in which they open. The last open one counts.
  std::vector<RarityBalance> dungeonDropList;
  std::vector<CurrencyBalance> xpBalance;
  std::vector<CurrencyBalance> valorBalance;
  std::vector<CurrencyBalance> upgradeMaterialBalance;

  GearRarity GetUnlockedRarity(const GameDatabase& db) const;
  int32_t CurrencySalePercentage() const;
  std::set<std::string> DungeonIds() const;  // that the lists name
  // What is in the shop when it is filled now.
  std::vector<GearShopEntry> MakeStock(const GearMainConfig& gear, const GameDatabase& db, Random& random) const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
