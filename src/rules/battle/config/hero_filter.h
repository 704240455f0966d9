#pragma once
// Narrows a list of hero types: HeroFilter(enemies).WithAnyTag(tags).WithoutTag(bosses).Get()
#include <span>
#include <vector>

#include "rules/battle/config/encounter.h"

namespace morvane::rules {

class HeroFilter {
 public:
  explicit HeroFilter(HeroConfigList types) : types_(types.begin(), types.end()) {}

  HeroFilter& AtLeastBaseRarity(Rarity rarity);
  HeroFilter& WithAnyTag(std::span<const FilterOptionTag> tags);  // without tags nobody is left
  HeroFilter& WithoutTag(std::span<const FilterOptionTag> tags);
  HeroFilter& FilterByGearRestriction(const GearItemConfig& gear);  // who may wear it

  const std::vector<AssetRef<HeroConfig>>& Get() const { return types_; }

 private:
  template <class Test>
  HeroFilter& Keep(Test test);
  std::vector<AssetRef<HeroConfig>> types_;
};

// A choice of types that designers make: all of a list, or those with certain tags.
struct HeroFilterAsset final : Asset {
  std::vector<FilterOptionTag> withTags;  // none: with or without any
  std::vector<FilterOptionTag> withoutTags;
  std::vector<AssetRef<HeroConfig>> heroConfigs;

  std::vector<AssetRef<HeroConfig>> GetHeroConfigs() const;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
