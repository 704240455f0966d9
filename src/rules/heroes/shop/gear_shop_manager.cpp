#include "rules/heroes/shop/gear_shop_manager.h"

#include "gamestate/transactions/gear.h"

namespace morvane::rules {

GearShopManager::GearShopManager(const MainConfig& mainConfig, TransactionDBManager& database, Random& random,
                                 const Clock& clock)
    : config(mainConfig.Get<GearShopConfig>()),
      gear_(mainConfig.Get<GearMainConfig>()),
      db_(database),
      random_(random),
      clock_(clock) {}

std::vector<GearShopEntryRef> GearShopManager::ShopEntries() const {
  return db_.Live().statistics.gearShop.shopEntries.ShareAll();
}

// ---- the stock

TimeSpan GearShopManager::GetShopRefreshTimeSpan() const {
  const DateTime stocked = db_.Live().statistics.gearShop.ShopInitializedDateTime();
  return stocked.AddDays(config.restockTimeDays) - clock_.UtcNow();
}
// A stock with more time left than a new one has was dated by a clock that ran ahead.
bool GearShopManager::IsShopStillValid() const {
  const TimeSpan left = GetShopRefreshTimeSpan();
  return db_.Live().statistics.gearShop.initialized && left > TimeSpan() &&
         left <= TimeSpan::FromDays(config.restockTimeDays + 1);
}

// The stock counts from the beginning of the player's day.
bool GearShopManager::RestockShopNow(int32_t gemCost) {
  GearShopRestockTransaction restock;
  restock.timestamp = ToUnixtime(clock_.LocalNow().Date());
  restock.gemCost = gemCost;
  restock.shopEntries = config.MakeStock(gear_, db_.Live(), random_);
  return db_.ApplyTransaction(std::move(restock));
}
bool GearShopManager::UpdateShopStock() {
  if (IsShopStillValid() || clock_.SteadySeconds() < nextAttempt_) return false;
  const bool isRestocked = RestockShopNow(0);
  if (!IsShopStillValid()) nextAttempt_ = clock_.SteadySeconds() + 60;
  return isRestocked;
}

bool GearShopManager::CanRestockViaGems() const {
  return db_.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems) >= config.restockGemCost;
}
bool GearShopManager::TriggerRestockViaGems() { return CanRestockViaGems() && RestockShopNow(config.restockGemCost); }

// ---- purchases

bool GearShopManager::CanPurchaseItem(const GearShopEntry& entry) const { return entry.costs.PassesCosts(db_.Live()); }

std::shared_ptr<const RewardsContainer> GearShopManager::TriggerPurchaseEntry(const GearShopEntry& entry) {
  // The same place in a newer stock is another offer.
  const bool isOnSale = db_.Live().statistics.gearShop.GetItemPurchase(entry.itemId) == &entry;
  if (!isOnSale || entry.purchaseCount > 0 || !CanPurchaseItem(entry)) return nullptr;
  const auto rewards = std::make_shared<RewardsContainer>(entry.rewards);
  rewards->ReapplyBalance(db_.Live());
  const bool isBought = db_.ApplyTransaction(GearShopPurchaseTransaction{entry.itemId, entry.costs, rewards});
  return isBought ? rewards : nullptr;
}

}  // namespace morvane::rules
