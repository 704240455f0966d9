#include "rules/modes/labyrinth/shop/labyrinth_shop.h"

#include <algorithm>

#include "foundation/base/log.h"
#include "gamestate/transactions/labyrinth.h"

namespace morvane::rules {

static const Logger kLog("LabyrinthShop");

int32_t LabyrinthShopManager::Gems() const {
  return game_.db.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems);
}

// ---- the stock

DateTime LabyrinthShopManager::GetShopValidUntilDate() const {
  return game_.db.Live().labyrinth.shop.ShopInitializedDateTime().AddDays(std::max(config.numberOfDaysUntilReset, 1));
}

bool LabyrinthShopManager::IsShopStillValid() const {
  return game_.db.Live().labyrinth.shop.initialized && GetShopValidUntilDate() > game_.clock.UtcNow();
}

bool LabyrinthShopManager::Restock(int32_t gemCost) const {
  return game_.db.ApplyTransaction(
      LabyrinthShopResetTransaction{.timestamp = ToUnixtime(game_.clock.UtcNow()), .gemCost = gemCost});
}

void LabyrinthShopManager::UpdateShopStock() const {
  if (!IsShopStillValid()) Restock(0);
}

bool LabyrinthShopManager::TriggerRestockViaGems() const {
  return CanRestockViaGems() && Restock(config.restockGemCost);
}

// ---- one offer

int32_t LabyrinthShopManager::RemainingStock(const LabyrinthShopBaseItem& offer) const {
  return std::max(0, offer.stockSize - game_.db.Live().labyrinth.shop.GetItemPurchase(offer.itemId).purchaseCount);
}

bool LabyrinthShopManager::HasEnoughAncientCoins(const LabyrinthShopBaseItem& offer) const {
  return game_.db.Live().inventory.currencies.GetItem(InventoryItemType::AncientCoin) >= offer.ancientCoinCost;
}

bool LabyrinthShopManager::CanPurchase(const LabyrinthShopBaseItem& offer) const {
  return IsInStock(offer) && HasEnoughAncientCoins(offer) && HasEnoughGems(offer);
}

std::optional<RewardsContainer> LabyrinthShopManager::Purchase(const LabyrinthShopItemReward& offer) const {
  if (!CanPurchase(offer)) return std::nullopt;
  LabyrinthShopPurchaseRewardWithGemsTransaction purchase{.itemId = offer.itemId, .gemCost = offer.gemCost};
  *purchase.rewards = game_.CreateRewards(*offer.reward);
  if (!purchase.rewards->gearRewards.empty()) {
    kLog.Warn(offer.itemId + " is not sold: its gear could not be granted.");
    return std::nullopt;
  }
  if (!game_.db.ApplyTransaction(purchase)) return std::nullopt;
  return *purchase.rewards;
}

std::optional<HeroData> LabyrinthShopManager::Purchase(const LabyrinthShopHeroItem& offer) const {
  if (!CanPurchase(offer)) return std::nullopt;
  const HeroConfig* type = offer.ChooseHero(game_.random);
  if (!type) {
    kLog.Warn(offer.itemId + " is not sold: there is nobody to summon.");
    return std::nullopt;
  }
  const HeroData hero(game_.random.Guid(), type->heroId, 1, type->baseRarity);
  const LabyrinthShopPurchaseHeroWithAncientCoinTransaction purchase{
      .itemId = offer.itemId, .ancientCoinCost = offer.ancientCoinCost, .heroes = {hero}};
  if (!game_.db.ApplyTransaction(purchase)) return std::nullopt;
  return hero;
}

}  // namespace morvane::rules
