#include "rules/heroes/shop/gear_shop_config.h"

#include <cmath>

#include "foundation/base/to_int.h"
#include "foundation/content/problems.h"
#include "rules/heroes/gear/gear_drops.h"

namespace morvane::rules {

// ---- what is open

template <class Row>
static const Row* FindUnlocked(const std::vector<Row>& rows, const GameDatabase& db) {
  const Row* unlocked = nullptr;
  for (const Row& row : rows) {
    if (db.locations.GetDungeon("location_01", row.dungeonId).IsUnlocked()) unlocked = &row;
  }
  return unlocked;
}
GearRarity GearShopConfig::GetUnlockedRarity(const GameDatabase& db) const {
  const RarityBalance* row = FindUnlocked(dungeonDropList, db);
  return row ? row->gearRarity : GearRarity::Crude;
}

// ---- XP, valor and material. Prices are computed with single precision: 75 at 0.9 is 68, with double it would be 67.

static int32_t Scale(int32_t cost, float modifier) {
  return ToInt(std::nearbyint(static_cast<float>(cost) * modifier));
}
CostsContainer GearShopConfig::CurrencyBalance::GetCostGold(float costModifier) const {
  CostsContainer costs;
  costs.AddCosts(ItemAmount{InventoryItemType::Gold, Scale(goldCost, costModifier)});
  return costs;
}
CostsContainer GearShopConfig::CurrencyBalance::GetCostGems(float costModifier) const {
  CostsContainer costs;
  costs.AddCosts(HardCurrencyAmount{HardCurrencyType::Gems, Scale(gemCost, costModifier)});
  return costs;
}
RewardsContainer GearShopConfig::CurrencyBalance::GetReward(const GameDatabase& db) const {
  RewardsContainer rewards;
  if (currencyType != InventoryCurrencyType::Unknown) rewards.AddCurrency(db, currencyType, amount);
  if (itemType != InventoryItemType::Unknown) rewards.AddReward(ItemAmount{itemType, amount});
  return rewards;
}

// The percentage that the player reads: cut off for currencies, rounded for gear.
int32_t GearShopConfig::CurrencySalePercentage() const { return ToInt((1 - currencySaleMultiplier) * 100); }
static int32_t GearSalePercentage(float multiplier) { return ToInt(std::nearbyint((1 - multiplier) * 100)); }

// ---- the stock

std::vector<GearShopEntry> GearShopConfig::MakeStock(const GearMainConfig& gear, const GameDatabase& db,
                                                     Random& random) const {
  std::vector<GearShopEntry> stock;
  const auto add = [&](std::string trackingId, CostsContainer costs, RewardsContainer rewards, int32_t sale) {
    stock.push_back(
        {std::to_string(stock.size()), std::move(trackingId), std::move(costs), std::move(rewards), 0, sale});
  };
  const auto addGear = [&](const char* label, GearRarity rarity, int32_t count, bool withGems, float modifier) {
    const GearRarityConfig* prices = gear.GetRarityConfig(rarity);
    if (!prices) return;
    for (const GearItemConfig* type : PickGearTypes(gear, rarity, static_cast<size_t>(std::max(count, 0)), random)) {
      RewardsContainer rewards;
      rewards.AddReward(type->GenerateGearData(random));
      add(label + std::string(NameOf(rarity)), prices->GetShopCosts(withGems).Multiply(db, double{modifier}),
          std::move(rewards), GearSalePercentage(modifier));
    }
  };
  const GearRarity rarity = GetUnlockedRarity(db);
  const bool isCrude = rarity == GearRarity::Crude;
  addGear("gear_higher_", ShiftRarity(rarity, 1), gemSlotCount, true,
          rarity == GearRarity::Epic ? gearEpicSaleMultiplier : 1);
  addGear("gear_current_", rarity, isCrude ? crudeSlotCount : currentRaritySlotCount, false, 1);
  if (!isCrude) addGear("gear_current_", ShiftRarity(rarity, -1), lowerRaritySlotCount, false, 1);

  const std::pair<const char*, const std::vector<CurrencyBalance>*> kinds[] = {
      {"xp_", &xpBalance}, {"valor_", &valorBalance}, {"gearMat_1_", &upgradeMaterialBalance}};
  const int32_t gemSale = random.Below(3);
  const int32_t goldSale = random.Below(3);
  for (int32_t i = 0; i < 3; ++i) {
    const auto& [label, rows] = kinds[i];
    const CurrencyBalance* row = FindUnlocked(*rows, db);
    if (!row) continue;
    const auto modifier = [&](int32_t sale) { return i == sale ? currencySaleMultiplier : 1; };
    const auto percentage = [&](int32_t sale) { return i == sale ? CurrencySalePercentage() : 0; };
    const std::string trackingId = label + row->dungeonId;
    add(trackingId, row->GetCostGold(modifier(goldSale)), row->GetReward(db), percentage(goldSale));
    add(trackingId, row->GetCostGems(modifier(gemSale)), row->GetReward(db), percentage(gemSale));
  }
  return stock;
}

// ---- content

std::set<std::string> GearShopConfig::DungeonIds() const {
  std::set<std::string> ids;
  const auto add = [&ids](const auto& rows) {
    for (const auto& row : rows) ids.insert(row.dungeonId);
  };
  add(dungeonDropList);
  add(xpBalance);
  add(valorBalance);
  add(upgradeMaterialBalance);
  return ids;
}

void GearShopConfig::RarityBalance::Serialize(Archive& ar) {
  ar("dungeonId", dungeonId);
  ar("gearRarity", gearRarity);
}
void GearShopConfig::CurrencyBalance::Serialize(Archive& ar) {
  ar.Id("dungeonId", dungeonId);
  ar("currencyType", currencyType);
  ar("itemType", itemType);
  ar("amount", amount);
  ar("goldCost", goldCost);
  ar("gemCost", gemCost);
}
void GearShopConfig::Serialize(Archive& ar) {
  ar("restockTimeDays", restockTimeDays);
  ar("restockGemCost", restockGemCost);
  ar("crudeSlotCount", crudeSlotCount);
  ar("currentRaritySlotCount", currentRaritySlotCount);
  ar("lowerRaritySlotCount", lowerRaritySlotCount);
  ar("gemSlotCount", gemSlotCount);
  ar("gearEpicSaleMultiplier", gearEpicSaleMultiplier);
  ar("currencySaleMultiplier", currencySaleMultiplier);
  ar("dungeonDropList", dungeonDropList);
  ar("xpBalance", xpBalance);
  ar("valorBalance", valorBalance);
  ar("upgradeMaterialBalance", upgradeMaterialBalance);
}
void GearShopConfig::Check(Problems& problems) const {
  if (restockTimeDays < 1) problems.Add("restockTimeDays", "must be above 0");
  for (const RarityBalance& row : dungeonDropList) {
    if (row.gearRarity == GearRarity::None) problems.Add("dungeonDropList", "a rarity is missing");
  }
}

}  // namespace morvane::rules
