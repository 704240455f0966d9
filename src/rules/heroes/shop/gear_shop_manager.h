#pragma once
// The gear shop: a stock of offers that lasts for some days, or is renewed for gems.
#include <memory>
#include <vector>

#include "foundation/time/clock.h"
#include "gamestate/records/gear_shop.h"
#include "rules/heroes/gear/gear_manager.h"
#include "rules/heroes/shop/gear_shop_config.h"

namespace morvane::rules {

using GearShopEntryRef = std::shared_ptr<const GearShopEntry>;

class GearShopManager {
 public:
  // All of them outlive it.
  GearShopManager(const MainConfig& mainConfig, TransactionDBManager& database, Random& random, const Clock& clock);

  const GearShopConfig& config;

  std::vector<GearShopEntryRef> ShopEntries() const;
  bool IsShopStillValid() const;
  TimeSpan GetShopRefreshTimeSpan() const;  // until the stock runs out; negative afterwards
  // Renews a stock that has run out. True when there are new offers. May be asked in every frame.
  bool UpdateShopStock();

  bool CanRestockViaGems() const;
  bool TriggerRestockViaGems();

  bool CanPurchaseItem(const GearShopEntry& entry) const;  // whether the player can pay
  // What was bought; null when nothing changed. Each offer of the present stock can be bought once.
  std::shared_ptr<const RewardsContainer> TriggerPurchaseEntry(const GearShopEntry& entry);

 private:
  bool RestockShopNow(int32_t gemCost);

  const GearMainConfig& gear_;
  TransactionDBManager& db_;
  Random& random_;
  const Clock& clock_;
  double nextAttempt_ = 0;
};

}  // namespace morvane::rules
