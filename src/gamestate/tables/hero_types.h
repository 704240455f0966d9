#pragma once
// The words by which heroes are told apart: rarity, class, faction, attribute, damage. Their numbers are stored.
#include <array>
#include <cstdint>

#include "foundation/storage/archive.h"

namespace morvane::gamestate {

enum class Rarity : int32_t {
  Unknown,
  Common,
  CommonPlus,
  Rare,
  RarePlus,
  Epic,
  EpicPlus,
  Legendary,
  LegendaryPlus,
  Ultimate,
  UltimatePlus,
  Mythical,
  MythicalPlus,
};
EnumNames NamesOf(Rarity);

inline constexpr std::array kBaseRarities = {Rarity::Common,    Rarity::Rare,     Rarity::Epic,
                                             Rarity::Legendary, Rarity::Ultimate, Rarity::Mythical};
inline constexpr Rarity kCurrentMaxRarity = Rarity::EpicPlus;

// By how much a rarity lifts every stat of a hero; 0 for a number outside the enum.
float GetFactor(Rarity rarity);
// Without its plus. `Unknown` gives `Common`.
Rarity ToBaseRarity(Rarity rarity);
Rarity LimitToMaxRarity(Rarity rarity);
// The same, and `Unknown` becomes `Common`.
Rarity ConvertToValidRarity(Rarity rarity);

enum class HeroClassType : int32_t { Unknown, Warrior, Guardian, Mage, Archer, Thief, Support };
EnumNames NamesOf(HeroClassType);

enum class Faction : int32_t { None, Tenebris, Terra, Lux, Anima, Celestial, Inferna };
EnumNames NamesOf(Faction);

enum class DamageType : int32_t { Unknown, Physical, Magical };
EnumNames NamesOf(DamageType);

enum class HeroAttributeType : int32_t {
  Unknown,
  MaxHealth,
  Strength,
  DefensePhysical,
  DefenseMagical,
  AttackSpeedDivisor,
  Dodge,
  CriticalDamageMultiplier,
  CriticalChance,
  LifeSteal,
  ResPhysDmgMultiplier,
  ResMagicDmgMultiplier,
  MovementSpeedMultiplier,
  AttackDamageMultiplier,
  SP_Factor_OnDamaged = 100,
  SP_Factor_OnAttack,
  SP_Factor_OnLasthit,
  Heal_Factor = 200,
};
EnumNames NamesOf(HeroAttributeType);

}  // namespace morvane::gamestate
