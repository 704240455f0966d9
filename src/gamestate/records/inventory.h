#pragma once
// What the player owns outside the dungeons: heroes, gear, the wallet, running boosts and purchases.
#include <optional>
#include <string>
#include <vector>

#include "gamestate/records/hero_data.h"
#include "gamestate/records/id_store.h"
#include "gamestate/records/partition.h"
#include "gamestate/records/record_list.h"
#include "gamestate/tables/currency_types.h"

namespace morvane::gamestate {

struct InventoryHeroes {
  RecordList<HeroData> heroes;
  std::vector<std::string> lastFormation;   // instance ids by slot; an id without a hero is an empty slot
  std::vector<std::string> heroCollection;  // the kinds of hero that the player ever owned

  const HeroData* GetHero(std::string_view id) const { return heroes.Find(id); }
  HeroData* GetHero(std::string_view id) { return heroes.Find(id); }
  // Who wears the item, or null.
  const HeroData* FindOwner(const std::string& gearId) const;
  // Replaces the hero of that id and moves to the end of the list: keep ids, not heroes.
  void SetHero(HeroData hero);
  void RemoveHeroData(std::string_view id) { heroes.Remove(id); }
  void RemoveGear(const std::string& gearId);  // from whoever wears it

  bool IsInHeroCollection(std::string_view heroId) const;
  void AddToHeroCollection(const std::string& heroId);
  void Serialize(Archive& ar);
};

struct InventoryGear {
  RecordList<GearData, &GearData::instanceId> gearDataList;

  const GearData* GetGear(std::string_view instanceId) const { return gearDataList.Find(instanceId); }
  GearData* GetGear(std::string_view instanceId) { return gearDataList.Find(instanceId); }
  // What the hero wears there, or null.
  const GearData* GetGear(const HeroData& hero, GearSlotType slot) const;
  void AddGear(GearData gear) { gearDataList.Replace(std::move(gear)); }
  bool RemoveGear(std::string_view instanceId) { return gearDataList.Remove(instanceId); }
  void Serialize(Archive& ar);
};

// The wallet. Nothing here asks whether the player can pay: a balance may become negative.
struct InventoryCurrencies {
  struct EnergyValue {
    double value = 0;
    DateTime timestamp;  // when it held; it refills since
  };

  int32_t GetItem(InventoryItemType type) const { return items.Get(type); }
  void AddItem(InventoryItemType type, int32_t amount);
  void UseItem(InventoryItemType type, int32_t amount);

  int32_t GetHardCurrency(HardCurrencyType type) const { return hardCurrencies.Get(type); }
  void AddHardCurrency(HardCurrencyType type, int32_t amount);
  void UseHardCurrency(HardCurrencyType type, int32_t amount);

  double GetCurrency(InventoryCurrencyType type) const { return currencies.Get(type); }
  void SetCurrency(InventoryCurrencyType type, double amount) { currencies.Set(type, amount); }

  EnergyValue GetEnergyCurrency(EnergyCurrencyType type) const;
  void SetEnergyCurrency(EnergyCurrencyType type, double amount, int32_t timestamp);  // the time only moves forward

  IdStore<InventoryItemType, int32_t> items;
  IdStore<InventoryCurrencyType, double> currencies;
  IdStore<HardCurrencyType, int32_t> hardCurrencies;
  IdStore<EnergyCurrencyType, double> energies;
  IdStore<EnergyCurrencyType, int32_t> energyTimestamps;
  void Serialize(Archive& ar);
};

enum class GlobalBoostType : int32_t { Unknown, Boost_Cash, Boost_XP, Boost_Shield };
EnumNames NamesOf(GlobalBoostType);

struct GlobalBoostEntry {
  GlobalBoostType type = GlobalBoostType::Unknown;
  int32_t start = 0;  // unix seconds
  int32_t end = 0;

  DateTime StartTime() const { return FromUnixtime(start); }
  DateTime EndTime() const { return FromUnixtime(end); }
  bool IsActive(DateTime now) const { return StartTime() <= now && now <= EndTime(); }
  void Serialize(Archive& ar);
};

// Boosts that end by themselves, at most one of each kind. Whatever may change them tells the bus, even if it did not.
struct InventoryGlobalBoosts {
  std::vector<GlobalBoostEntry> boosts;

  const GlobalBoostEntry* GetBoost(GlobalBoostType type) const;
  void AddBoost(GlobalBoostType type, int32_t start, int32_t end);          // a running one stays as it is
  void AddOrExtendBoost(GlobalBoostType type, int32_t start, int32_t end);  // extends only the one with that start
  void SetBoostEnd(GlobalBoostType type, int32_t end);
  void RemoveBoost(GlobalBoostType type);
  void Serialize(Archive& ar);

 private:
  GlobalBoostEntry* Find(GlobalBoostType type);
};
struct GlobalBoostUpdatedMessage {
  GlobalBoostType globalBoostType;
};

struct PremiumPurchaseEntry {
  std::string productId;      // as the store reported it
  std::string transactionId;  // the store's
  int32_t timestamp = 0;      // unix seconds

  DateTime Timestamp() const { return FromUnixtime(timestamp); }
  void Serialize(Archive& ar);
};

struct PremiumProducts;
struct PremiumPurchaseConfig;

// What was bought in the store. However often the store reports a purchase, it stands here once.
struct InventoryPremiumPurchases {
  std::vector<PremiumPurchaseEntry> nonConsumables;  // bought once and for all
  std::vector<PremiumPurchaseEntry> consumables;

  bool IsPayer() const { return !nonConsumables.empty() || !consumables.empty(); }
  bool ContainsTransactionId(std::string_view transactionId) const;
  void AddNonConsumable(const std::string& productId, const std::string& transactionId, DateTime time);
  void AddConsumable(const std::string& productId, const std::string& transactionId, DateTime time);

  std::vector<std::string> GetNonConsumables() const;
  bool HasPurchasedConsumable(std::string_view productId) const;
  // Both ends included.
  bool HasPurchasedConsumableInTimePeriod(std::string_view productId, DateTime start, DateTime end) const;
  std::vector<std::string> GetPurchasedConsumableInTimePeriod(DateTime start, DateTime end) const;
  // Also when it was recorded under the id that a store gives it.
  bool HasPurchasedNonConsumable(const PremiumProducts& products, const PremiumPurchaseConfig& product) const;
  void Serialize(Archive& ar);
};
struct NonConsumablesUpdatedMessage {};
struct ConsumablesUpdatedMessage {};

struct Inventory : Partition {
  InventoryHeroes heroes;
  InventoryCurrencies currencies;
  InventoryGlobalBoosts globalBoosts;
  InventoryPremiumPurchases premiumPurchases;
  InventoryGear gear;
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
