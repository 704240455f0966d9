#pragma once
// The words by which gear is told apart, and which hero may wear what. Their numbers are stored.
#include "gamestate/tables/hero_types.h"

namespace morvane::gamestate {

enum class GearRarity : int32_t { None, Crude, Common, Rare, Epic };
EnumNames NamesOf(GearRarity);
// Up or down by so many steps, from `Crude` to `Epic`.
GearRarity ShiftRarity(GearRarity rarity, int32_t shift);

enum class GearSlotType : int32_t { None, Weapon, Armor, Helmets, Rings };
EnumNames NamesOf(GearSlotType);
inline constexpr std::array kGearSlots = {GearSlotType::Weapon, GearSlotType::Armor, GearSlotType::Helmets,
                                          GearSlotType::Rings};

enum class GearWeightType : int32_t { None, Light, Medium, Heavy };
EnumNames NamesOf(GearWeightType);
GearWeightType GetGearWeightType(HeroClassType heroClass);

// What decides whether a hero can wear the item of a slot.
enum class GearRestrictionType : int32_t { None, Class, Weight };
GearRestrictionType GetRestrictionType(GearSlotType slot);

}  // namespace morvane::gamestate
