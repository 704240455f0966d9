#include "rules/heroes/gear/gear_manager.h"

#include <algorithm>
#include <cmath>

#include "foundation/log.h"

namespace morvane::rules {

static const Logger kLog("GearManager");

GearManager::GearManager(const MainConfig& mainConfig, TransactionDBManager& database)
    : config(mainConfig.Get<GearMainConfig>()), characters(mainConfig.Get<Characters>()), db(database) {}

// ---- what there is

const GearManager::GearIndex& GearManager::Index() const {
  return index_.Get(db, [this] { return MakeIndex(); });
}

GearManager::GearIndex GearManager::MakeIndex() const {
  const Inventory& inventory = db.Live().inventory;
  GearIndex index;
  for (GearRef& item : inventory.gear.gearDataList.ShareAll()) {
    const GearItemConfig* type = config.GetGearConfig(item->gearId);
    if (!type && unknownTypes_.insert(item->gearId).second)
      kLog.Error("There is no kind of gear with id: " + item->gearId);
    index.byId.try_emplace(item->instanceId, index.items.size());
    OwnedGear& owned = index.items.emplace_back(std::move(item), type);
    if (!type) continue;
    owned.stats = StatsOf(*owned.data, *type);
    const double power = config.GetPowerLevel(*owned.data);
    owned.power = std::isnan(power) ? 0 : power;  // lists are sorted by it
  }

  for (const HeroRef& hero : inventory.heroes.heroes.ShareAll()) {
    for (const GearIdentifierData& worn : hero->gear) {
      const auto place = index.byId.find(worn.gearId);
      if (place == index.byId.end()) continue;
      HeroRef& owner = index.items[place->second].owner;
      if (!owner) owner = hero;
    }
  }

  for (const OwnedGear& item : index.items) {
    if (item.type && !item.owner) index.free.push_back(&item);
  }
  std::ranges::stable_sort(index.free, std::greater(), &OwnedGear::power);
  return index;
}

GearLookup::Stats GearManager::StatsOf(const GearData& gear, const GearItemConfig& type) const {
  Stats stats;
  for (const GearItemBalancingEntry& entry : type.balancing) {
    stats.item.push_back({entry.attributeType, config.GetValue(entry, gear.level, gear.isRefined)});
  }
  for (const GearEnchantmentData& enchantment : gear.enchantments) {
    if (!config.GetEnchantmentConfig(enchantment.type)) continue;
    stats.enchantments.push_back({enchantment.type, config.GetEffectValue(enchantment)});
  }
  return stats;
}

const OwnedGear* GearManager::Find(std::string_view instanceId) const {
  const GearIndex& index = Index();
  const auto place = index.byId.find(instanceId);
  return place == index.byId.end() ? nullptr : &index.items[place->second];
}

std::vector<GearRef> GearManager::GetGear(const HeroData& hero) const {
  std::vector<GearRef> worn;
  for (const GearIdentifierData& entry : hero.gear) {
    if (const OwnedGear* item = Find(entry.gearId)) worn.push_back(item->data);
  }
  return worn;
}
const OwnedGear* GearManager::GetGear(const HeroData& hero, GearSlotType slot) const {
  const GearIdentifierData* worn = hero.GetGear(slot);
  return worn ? Find(worn->gearId) : nullptr;
}

// ---- for battles

const GearLookup::Stats* GearManager::GetStats(const std::string& instanceId) const {
  const OwnedGear* item = Find(instanceId);
  return item ? &item->stats : nullptr;
}
bool GearManager::CanWear(const HeroConfig& hero, const GearData& gear) const {
  const GearItemConfig* type = config.GetGearConfig(gear.gearId);
  return type && CanWear(hero, *type);
}
bool GearManager::CanWear(const HeroConfig& hero, const GearItemConfig& item) {
  switch (GetRestrictionType(item.slot)) {
    case GearRestrictionType::Class: return item.classRestriction == hero.classType;
    case GearRestrictionType::Weight: return item.weightRestriction == GetGearWeightType(hero.classType);
    case GearRestrictionType::None: return true;
  }
  return false;
}

}  // namespace morvane::rules
