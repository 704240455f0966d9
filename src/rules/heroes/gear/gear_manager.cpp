#include "rules/heroes/gear/gear_manager.h"

#include <algorithm>
#include <cmath>

#include "foundation/base/log.h"

namespace morvane::rules {

static const Logger kLog("GearManager");

GearManager::GearManager(const MainConfig& mainConfig, TransactionDBManager& database)
    : config(mainConfig.Get<GearMainConfig>()), characters(mainConfig.Get<Characters>()), db(database) {}

const GearManager::GearIndex& GearManager::Index() const {
  return index_.Get(db, [this] { return MakeIndex(); });
}

GearManager::GearIndex GearManager::MakeIndex() const {
  const Inventory& inventory = db.Live().inventory;
  GearIndex index;
  for (GearRef& item : inventory.gear.gearDataList.ShareAll()) {
    const GearItemConfig* type = config.GetGearConfig(item->gearId);
    const GearRarityConfig* rarity = type ? config.GetRarityConfig(type->rarity) : nullptr;
    if (!rarity) {
      if (unknownTypes_.insert(item->gearId).second) kLog.Error("There is no kind of gear with id: " + item->gearId);
      continue;
    }
    const double power = config.GetPowerLevel(*item);
    index.byId.try_emplace(item->instanceId, index.items.size());
    index.items.push_back(
        {std::move(item), type, rarity, std::isnan(power) ? 0 : power, nullptr});  // lists are sorted by it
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
    if (!item.owner) index.free.push_back(&item);
  }
  std::ranges::stable_sort(index.free, std::greater(), &OwnedGear::power);
  return index;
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

}  // namespace morvane::rules
