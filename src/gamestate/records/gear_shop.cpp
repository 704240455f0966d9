#include "gamestate/records/gear_shop.h"

namespace morvane::gamestate {

void GearShopEntry::Serialize(Archive& ar) {
  ar.Version(1);
  ar("itemId", itemId);
  ar("trackingId", trackingId);
  ar("costs", costs);
  ar("rewards", rewards);
  ar("purchaseCount", purchaseCount);
  ar("salePercentage", salePercentage);
}

void GearShop::RestockShop(int32_t time, const std::vector<GearShopEntry>& entries) {
  initialized = true;
  timestamp = time;
  shopEntries = {};
  for (const GearShopEntry& entry : entries) shopEntries.Add(entry);
}
void GearShop::Serialize(Archive& ar) {
  ar.Version(1);
  ar("initialized", initialized);
  ar("shopEntries", shopEntries.Stored());
  ar("timestamp", timestamp);
}

}  // namespace morvane::gamestate
