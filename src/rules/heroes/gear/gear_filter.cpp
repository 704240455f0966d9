#include "rules/heroes/gear/gear_filter.h"

#include <algorithm>

#include "rules/heroes/compare_ids.h"

namespace morvane::rules {

GearFilter::GearFilter(const GearManager& gear) {
  for (const OwnedGear& item : gear.All()) items_.push_back(&item);
}

template <class Test>
GearFilter& GearFilter::Keep(Test test) {
  std::erase_if(items_, [&](const OwnedGear* item) { return !test(*item); });
  return *this;
}
GearFilter& GearFilter::FilterBySlotType(GearSlotType slot) {
  return Keep([=](const OwnedGear& item) { return item.type->slot == slot; });
}
GearFilter& GearFilter::FilterByGearRestrictions(GearSlotType slot, const HeroConfig& hero) {
  return Keep([&](const OwnedGear& item) { return item.type->slot == slot && hero.CanWear(*item.type); });
}
GearFilter& GearFilter::Exclude(std::string_view instanceId) {
  return Keep([=](const OwnedGear& item) { return item.data->instanceId != instanceId; });
}
GearFilter& GearFilter::FilterByNoOwner() {
  return Keep([](const OwnedGear& item) { return !item.owner; });
}
GearFilter& GearFilter::FilterByEquipped() {
  return Keep([](const OwnedGear& item) { return item.owner != nullptr; });
}

GearFilter& GearFilter::OrderByDefault() {
  std::ranges::stable_sort(items_, [](const OwnedGear* a, const OwnedGear* b) {
    if (a->type->rarity != b->type->rarity) return a->type->rarity > b->type->rarity;
    if (a->data->level != b->data->level) return a->data->level > b->data->level;
    if (a->power != b->power) return a->power > b->power;
    return CompareIds(a->type->id, b->type->id) > 0;
  });
  return *this;
}
GearFilter& GearFilter::OrderByPower() {
  std::ranges::stable_sort(items_, std::greater(), &OwnedGear::power);
  return *this;
}

std::vector<GearRef> GearFilter::Get() const {
  std::vector<GearRef> items;
  for (const OwnedGear* item : items_) items.push_back(item->data);
  return items;
}

}  // namespace morvane::rules
