#include "gamestate/tables/gear_types.h"

#include <algorithm>

namespace morvane::gamestate {

EnumNames NamesOf(GearRarity) {
  static constexpr const char* kNames[] = {"None", "Crude", "Common", "Rare", "Epic"};
  return MakeNames(kNames);
}
EnumNames NamesOf(GearSlotType) {
  static constexpr const char* kNames[] = {"None", "Weapon", "Armor", "Helmets", "Rings"};
  return MakeNames(kNames);
}
EnumNames NamesOf(GearWeightType) {
  static constexpr const char* kNames[] = {"None", "Light", "Medium", "Heavy"};
  return MakeNames(kNames);
}

GearRarity ShiftRarity(GearRarity rarity, int32_t shift) {
  const int64_t shifted = static_cast<int64_t>(rarity) + shift;
  return static_cast<GearRarity>(std::clamp<int64_t>(shifted, 1, 4));
}

GearWeightType GetGearWeightType(HeroClassType heroClass) {
  switch (heroClass) {
    case HeroClassType::Warrior:
    case HeroClassType::Guardian: return GearWeightType::Heavy;
    case HeroClassType::Archer:
    case HeroClassType::Thief: return GearWeightType::Medium;
    case HeroClassType::Mage:
    case HeroClassType::Support: return GearWeightType::Light;
    default: return GearWeightType::None;
  }
}

GearRestrictionType GetRestrictionType(GearSlotType slot) {
  switch (slot) {
    case GearSlotType::Weapon: return GearRestrictionType::Class;
    case GearSlotType::Armor:
    case GearSlotType::Helmets: return GearRestrictionType::Weight;
    default: return GearRestrictionType::None;
  }
}

}  // namespace morvane::gamestate
