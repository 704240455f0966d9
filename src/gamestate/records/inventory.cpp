#include "gamestate/records/inventory.h"

#include <algorithm>

#include "foundation/base/event_bus.h"
#include "foundation/base/to_int.h"
#include "gamestate/tables/premium_products.h"

namespace morvane::gamestate {

// ---- heroes and gear

const HeroData* InventoryHeroes::FindOwner(const std::string& gearId) const {
  for (const HeroData& hero : heroes) {
    if (hero.IsEquipped(gearId) != GearSlotType::None) return &hero;
  }
  return nullptr;
}
void InventoryHeroes::SetHero(HeroData hero) {
  hero.isSupportHero = false;
  heroes.Replace(std::move(hero));
}
void InventoryHeroes::RemoveGear(const std::string& gearId) {
  for (HeroData& hero : heroes) hero.RemoveGear(gearId);
}
bool InventoryHeroes::IsInHeroCollection(std::string_view heroId) const {
  return std::ranges::count(heroCollection, heroId) > 0;
}
void InventoryHeroes::AddToHeroCollection(const std::string& heroId) {
  if (!IsInHeroCollection(heroId)) heroCollection.push_back(heroId);
}
void InventoryHeroes::Serialize(Archive& ar) {
  const int32_t version = ar.Version(2, "InventoryHeroes");
  ar("heroes", heroes.Stored());
  ar("lastFormation", lastFormation);
  if (version >= 2) ar("heroCollection", heroCollection);
}

const GearData* InventoryGear::GetGear(const HeroData& hero, GearSlotType slot) const {
  const GearIdentifierData* worn = hero.GetGear(slot);
  return worn ? GetGear(worn->gearId) : nullptr;
}
void InventoryGear::Serialize(Archive& ar) {
  ar.Version(1, "InventoryGear");
  ar("gearDataList", gearDataList.Stored());
}

// ---- the wallet

// Stops where 32 bits end.
static int32_t Sum(int32_t a, double b) { return ToInt(a + b); }

void InventoryCurrencies::AddItem(InventoryItemType type, int32_t amount) {
  items.Set(type, Sum(GetItem(type), amount));
}
void InventoryCurrencies::UseItem(InventoryItemType type, int32_t amount) {
  items.Set(type, Sum(GetItem(type), -static_cast<double>(amount)));
}
void InventoryCurrencies::AddHardCurrency(HardCurrencyType type, int32_t amount) {
  hardCurrencies.Set(type, Sum(GetHardCurrency(type), amount));
}
void InventoryCurrencies::UseHardCurrency(HardCurrencyType type, int32_t amount) {
  hardCurrencies.Set(type, Sum(GetHardCurrency(type), -static_cast<double>(amount)));
}
InventoryCurrencies::EnergyValue InventoryCurrencies::GetEnergyCurrency(EnergyCurrencyType type) const {
  return {energies.Get(type), FromUnixtime(energyTimestamps.Get(type))};
}
void InventoryCurrencies::SetEnergyCurrency(EnergyCurrencyType type, double amount, int32_t timestamp) {
  energyTimestamps.Set(type, std::max(energyTimestamps.Get(type), timestamp));
  energies.Set(type, amount);
}
void InventoryCurrencies::Serialize(Archive& ar) {
  const int32_t version = ar.Version(3, "InventoryCurrencies");
  ar("itemInventory", items);
  ar("currencyInventory", currencies);
  if (version >= 2) ar("hardCurrencyInventory", hardCurrencies);
  if (version >= 3) {
    ar("energyInventory", energies);
    ar("energyTimestamps", energyTimestamps);
  }
}

// ---- boosts

EnumNames NamesOf(GlobalBoostType) {
  static constexpr const char* kNames[] = {"Unknown", "Boost_Cash", "Boost_XP", "Boost_Shield"};
  return MakeNames(kNames);
}

void GlobalBoostEntry::Serialize(Archive& ar) {
  ar.Version(1, "GlobalBoostEntry");
  ar("type", type);
  ar("start", start);
  ar("end", end);
}

GlobalBoostEntry* InventoryGlobalBoosts::Find(GlobalBoostType type) {
  const auto found = std::ranges::find(boosts, type, &GlobalBoostEntry::type);
  return found == boosts.end() ? nullptr : &*found;
}
const GlobalBoostEntry* InventoryGlobalBoosts::GetBoost(GlobalBoostType type) const {
  return const_cast<InventoryGlobalBoosts*>(this)->Find(type);
}
void InventoryGlobalBoosts::AddBoost(GlobalBoostType type, int32_t start, int32_t end) {
  if (!Find(type)) boosts.push_back({type, start, end});
  NotifyAll(GlobalBoostUpdatedMessage{type});
}
void InventoryGlobalBoosts::AddOrExtendBoost(GlobalBoostType type, int32_t start, int32_t end) {
  GlobalBoostEntry* running = Find(type);
  if (!running) {
    boosts.push_back({type, start, end});
  } else if (running->start == start) {
    running->end = end;
  }
  NotifyAll(GlobalBoostUpdatedMessage{type});
}
void InventoryGlobalBoosts::SetBoostEnd(GlobalBoostType type, int32_t end) {
  if (GlobalBoostEntry* running = Find(type)) running->end = end;
  NotifyAll(GlobalBoostUpdatedMessage{type});
}
void InventoryGlobalBoosts::RemoveBoost(GlobalBoostType type) {
  std::erase_if(boosts, [type](const GlobalBoostEntry& boost) { return boost.type == type; });
  NotifyAll(GlobalBoostUpdatedMessage{type});
}
void InventoryGlobalBoosts::Serialize(Archive& ar) {
  ar.Version(1, "InventoryGlobalBoosts");
  ar("boostEntries", boosts);
  if (ar.Reading()) KeepFirst(boosts, &GlobalBoostEntry::type);
}

// ---- purchases

void PremiumPurchaseEntry::Serialize(Archive& ar) {
  ar.Version(1, "PremiumPurchaseEntry");
  ar("pid", productId);
  ar("tid", transactionId);
  ar("ts", timestamp);
}

static bool IsWithin(const PremiumPurchaseEntry& purchase, DateTime start, DateTime end) {
  return start <= purchase.Timestamp() && purchase.Timestamp() <= end;
}

bool InventoryPremiumPurchases::ContainsTransactionId(std::string_view transactionId) const {
  const auto contains = [transactionId](const auto& list) {
    return std::ranges::count(list, transactionId, &PremiumPurchaseEntry::transactionId) > 0;
  };
  return contains(nonConsumables) || contains(consumables);
}
void InventoryPremiumPurchases::AddNonConsumable(const std::string& productId, const std::string& transactionId,
                                                 DateTime time) {
  if (ContainsTransactionId(transactionId)) return;
  nonConsumables.push_back({productId, transactionId, ToUnixtime(time)});
  NotifyAll(NonConsumablesUpdatedMessage{});
}
void InventoryPremiumPurchases::AddConsumable(const std::string& productId, const std::string& transactionId,
                                              DateTime time) {
  if (ContainsTransactionId(transactionId)) return;
  consumables.push_back({productId, transactionId, ToUnixtime(time)});
  NotifyAll(ConsumablesUpdatedMessage{});
}
std::vector<std::string> InventoryPremiumPurchases::GetNonConsumables() const {
  std::vector<std::string> ids;
  for (const PremiumPurchaseEntry& purchase : nonConsumables) ids.push_back(purchase.productId);
  return ids;
}
bool InventoryPremiumPurchases::HasPurchasedConsumable(std::string_view productId) const {
  return std::ranges::count(consumables, productId, &PremiumPurchaseEntry::productId) > 0;
}
bool InventoryPremiumPurchases::HasPurchasedConsumableInTimePeriod(std::string_view productId, DateTime start,
                                                                   DateTime end) const {
  return std::ranges::any_of(consumables, [&](const PremiumPurchaseEntry& purchase) {
    return purchase.productId == productId && IsWithin(purchase, start, end);
  });
}
std::vector<std::string> InventoryPremiumPurchases::GetPurchasedConsumableInTimePeriod(DateTime start,
                                                                                       DateTime end) const {
  std::vector<std::string> ids;
  for (const PremiumPurchaseEntry& purchase : consumables) {
    if (IsWithin(purchase, start, end)) ids.push_back(purchase.productId);
  }
  return ids;
}
bool InventoryPremiumPurchases::HasPurchasedNonConsumable(const PremiumProducts& products,
                                                          const PremiumPurchaseConfig& product) const {
  return std::ranges::any_of(nonConsumables, [&](const PremiumPurchaseEntry& purchase) {
    const PremiumPurchaseConfig* bought = products.GetConfigById(purchase.productId);
    return bought && bought->productId == product.productId;
  });
}
void InventoryPremiumPurchases::Serialize(Archive& ar) {
  ar.Version(1, "InventoryPremiumPurchases");
  ar("nonConsumables", nonConsumables);
  ar("consumables", consumables);
}

// ---- all of it

void Inventory::Serialize(Archive& ar) {
  const int32_t version = ar.Version(3, "inventory");
  SerializeHeader(ar);
  ar("heroes", heroes);
  ar("currencies", currencies);
  ar("globalBoosts", globalBoosts);
  if (version >= 2) ar("premiumPurchases", premiumPurchases);
  if (version >= 3) ar("gear", gear);
}

}  // namespace morvane::gamestate
