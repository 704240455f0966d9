#pragma once
// Buying in the labyrinth's shop. Each offer has a stock, which is renewed when some days have passed, or for gems. All
// that it knows stands in the database, so whoever needs one makes one:
//
//   const LabyrinthShopManager shop(game);
//   shop.UpdateShopStock();
//   if (const std::optional<HeroData> hero = shop.Purchase(offer)) ...
#include <optional>

#include "rules/dungeon/game_rules.h"
#include "rules/modes/labyrinth/shop/labyrinth_shop_config.h"

namespace morvane::rules {

class LabyrinthShopManager {
 public:
  explicit LabyrinthShopManager(const GameRules& game) : config(game.Section<LabyrinthShopConfig>()), game_(game) {}

  const LabyrinthShopConfig& config;

  // ---- the stock
  DateTime GetShopValidUntilDate() const;
  bool IsShopStillValid() const;
  TimeSpan GetShopRefreshTimeSpan() const { return GetShopValidUntilDate() - game_.clock.UtcNow(); }
  void UpdateShopStock() const;  // renews it when its time is over
  bool CanRestockViaGems() const { return Gems() >= config.restockGemCost; }
  [[nodiscard]] bool TriggerRestockViaGems() const;

  // ---- one offer
  int32_t RemainingStock(const LabyrinthShopBaseItem& offer) const;
  bool IsInStock(const LabyrinthShopBaseItem& offer) const { return RemainingStock(offer) > 0; }
  bool HasEnoughAncientCoins(const LabyrinthShopBaseItem& offer) const;
  bool HasEnoughGems(const LabyrinthShopBaseItem& offer) const { return Gems() >= offer.gemCost; }
  bool CanPurchase(const LabyrinthShopBaseItem& offer) const;
  // What the player has got. None when nothing was paid.
  std::optional<RewardsContainer> Purchase(const LabyrinthShopItemReward& offer) const;
  std::optional<HeroData> Purchase(const LabyrinthShopHeroItem& offer) const;

 private:
  int32_t Gems() const;
  bool Restock(int32_t gemCost) const;

  const GameRules& game_;
};

}  // namespace morvane::rules
