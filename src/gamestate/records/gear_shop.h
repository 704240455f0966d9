#pragma once
// The gear shop's present stock, and how often each offer was bought.
#include "gamestate/records/record_list.h"
#include "gamestate/rewards/costs.h"
#include "gamestate/rewards/rewards.h"

namespace morvane::gamestate {

struct GearShopEntry {
  std::string itemId;      // its place in the stock, from "0"
  std::string trackingId;  // what it is
  CostsContainer costs;
  RewardsContainer rewards;
  int32_t purchaseCount = 0;
  int32_t salePercentage = 0;

  // The item that is sold; null for an offer of money or material.
  const GearData* GetGearData() const { return rewards.gearRewards.empty() ? nullptr : &rewards.gearRewards.front(); }
  bool IsCurrency() const { return !rewards.itemRewards.empty() || !rewards.currencyRewards.empty(); }
  void Serialize(Archive& ar);
};

struct GearShop {
  bool initialized = false;
  RecordList<GearShopEntry, &GearShopEntry::itemId> shopEntries;
  int32_t timestamp = 0;  // of the stock, in unix seconds

  DateTime ShopInitializedDateTime() const { return FromUnixtime(timestamp); }
  const GearShopEntry* GetItemPurchase(std::string_view itemId) const { return shopEntries.Find(itemId); }
  GearShopEntry* GetItemPurchase(std::string_view itemId) { return shopEntries.Find(itemId); }
  void RestockShop(int32_t time, const std::vector<GearShopEntry>& entries);
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
