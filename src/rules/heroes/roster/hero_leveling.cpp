#include "rules/heroes/roster/hero_leveling.h"

#include "gamestate/transactions/heroes.h"

namespace morvane::rules {

bool IsMaxLevel(const HeroManager& heroes, const HeroData& hero) {
  const HeroRarityConfig* rarity = heroes.tables.GetConfig(hero.rarity);
  return !rarity || hero.level >= rarity->maxLevel;
}
bool CanUpgradeHero(const HeroManager& heroes, const HeroData& hero) {
  const InventoryCurrencies& wallet = heroes.db.Live().inventory.currencies;
  return !IsMaxLevel(heroes, hero) &&
         wallet.GetCurrency(InventoryCurrencyType::XP) >= heroes.config.GetUpgradeXpCost(hero.level) &&
         wallet.GetCurrency(InventoryCurrencyType::Valor) >= heroes.config.GetDueValorCost(hero.level);
}

bool UpgradeHero(HeroManager& heroes, const HeroData& hero) {
  const Inventory& inventory = heroes.db.Live().inventory;
  const HeroData* owned = inventory.heroes.GetHero(hero.id);
  if (!owned || !CanUpgradeHero(heroes, *owned)) return false;

  HeroUpgradeTransaction_v2 upgrade;
  upgrade.id = owned->id;
  upgrade.level = owned->level + 1;
  upgrade.xpCost = heroes.config.GetUpgradeXpCost(owned->level);
  upgrade.valorCost = heroes.config.GetDueValorCost(owned->level);
  upgrade.xpBalance = inventory.currencies.GetCurrency(InventoryCurrencyType::XP) - upgrade.xpCost;
  upgrade.valorBalance = inventory.currencies.GetCurrency(InventoryCurrencyType::Valor) - upgrade.valorCost;
  if (!heroes.db.ApplyTransaction(std::move(upgrade))) return false;
  heroes.UpdateHeroLevelCache();
  return true;
}

}  // namespace morvane::rules
