#include "gamestate/tables/hero_types.h"

#include <algorithm>

namespace morvane::gamestate {

EnumNames NamesOf(Rarity) {
  static constexpr const char* kNames[] = {"Unknown",      "Common",   "CommonPlus",  "Rare",          "RarePlus",
                                           "Epic",         "EpicPlus", "Legendary",   "LegendaryPlus", "Ultimate",
                                           "UltimatePlus", "Mythical", "MythicalPlus"};
  return MakeNames(kNames);
}
EnumNames NamesOf(HeroClassType) {
  static constexpr const char* kNames[] = {"Unknown", "Warrior", "Guardian", "Mage", "Archer", "Thief", "Support"};
  return MakeNames(kNames);
}
EnumNames NamesOf(Faction) {
  static constexpr const char* kNames[] = {"None", "Tenebris", "Terra", "Lux", "Anima", "Celestial", "Inferna"};
  return MakeNames(kNames);
}
EnumNames NamesOf(DamageType) {
  static constexpr const char* kNames[] = {"Unknown", "Physical", "Magical"};
  return MakeNames(kNames);
}
EnumNames NamesOf(HeroAttributeType) {
  static constexpr const char* kNames[] = {"Unknown",
                                           "MaxHealth",
                                           "Strength",
                                           "DefensePhysical",
                                           "DefenseMagical",
                                           "AttackSpeedDivisor",
                                           "Dodge",
                                           "CriticalDamageMultiplier",
                                           "CriticalChance",
                                           "LifeSteal",
                                           "ResPhysDmgMultiplier",
                                           "ResMagicDmgMultiplier",
                                           "MovementSpeedMultiplier",
                                           "AttackDamageMultiplier",
                                           "SP_Factor_OnDamaged",
                                           "SP_Factor_OnAttack",
                                           "SP_Factor_OnLasthit",
                                           "Heal_Factor"};
  static constexpr int32_t kValues[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 100, 101, 102, 200};
  return MakeNames(kNames, kValues);
}

float GetFactor(Rarity rarity) {
  static constexpr float kFactors[] = {0, 1, 1.1f, 1.2f, 1.3f, 1.5f, 1.6f, 1.7f, 1.8f, 1.9f, 2.0f, 2.1f, 2.2f};
  const auto i = static_cast<size_t>(rarity);
  return i < std::size(kFactors) ? kFactors[i] : 0;
}
Rarity ToBaseRarity(Rarity rarity) {
  const auto above = std::upper_bound(kBaseRarities.begin(), kBaseRarities.end(), rarity);
  return above == kBaseRarities.begin() ? Rarity::Common : *std::prev(above);
}
Rarity LimitToMaxRarity(Rarity rarity) { return std::min(rarity, kCurrentMaxRarity); }
Rarity ConvertToValidRarity(Rarity rarity) { return std::clamp(rarity, Rarity::Common, kCurrentMaxRarity); }

}  // namespace morvane::gamestate
