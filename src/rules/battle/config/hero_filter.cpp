#include "rules/battle/config/hero_filter.h"

namespace morvane::rules {

template <class Test>
HeroFilter& HeroFilter::Keep(Test test) {
  std::erase_if(types_, [&](const AssetRef<HeroConfig>& type) { return !test(*type); });
  return *this;
}

HeroFilter& HeroFilter::AtLeastBaseRarity(Rarity rarity) {
  return Keep([=](const HeroConfig& type) { return type.baseRarity >= rarity; });
}
HeroFilter& HeroFilter::WithAnyTag(std::span<const FilterOptionTag> tags) {
  return Keep([=](const HeroConfig& type) { return type.filterOptions.HasAnyTag(tags); });
}
HeroFilter& HeroFilter::WithoutTag(std::span<const FilterOptionTag> tags) {
  return Keep([=](const HeroConfig& type) { return !type.filterOptions.HasAnyTag(tags); });
}
HeroFilter& HeroFilter::FilterByGearRestriction(const GearItemConfig& gear) {
  return Keep([&](const HeroConfig& type) { return type.CanWear(gear); });
}

std::vector<AssetRef<HeroConfig>> HeroFilterAsset::GetHeroConfigs() const {
  HeroFilter filter(heroConfigs);
  if (!withTags.empty()) filter.WithAnyTag(withTags);
  return filter.WithoutTag(withoutTags).Get();
}
void HeroFilterAsset::Serialize(Archive& ar) {
  ar("withTags", withTags);
  ar("withoutTags", withoutTags);
  ar("heroConfigs", heroConfigs);
}

}  // namespace morvane::rules
