/*
 * Gives each currency enum the names that belong to its numbers. The unnamed parameter only
 * selects the overload. Names and enum must be changed together.
 */
#include "gamestate/tables/currency_types.h"

namespace morvane::gamestate {

EnumNames NamesOf(InventoryItemType) {
  static constexpr const char* kNames[] = {"Unknown", "SummoningScroll", "HeroDust", "UpgradeMaterial",
                                           "Gold",    "AncientCoin",     "SpyGlass", "PhoenixAsh"};
  // Pairs with `kNames` by position, as the numbers jump from 4 to 100: the sixth name,
  // `AncientCoin`, belongs to 100.
  static constexpr int32_t kValues[] = {0, 1, 2, 3, 4, 100, 101, 102};
  return MakeNames(kNames, kValues);
}
EnumNames NamesOf(InventoryCurrencyType) {
  // Without a list of values, a name's position has to equal its enum number: `Valor` is 2.
  static constexpr const char* kNames[] = {"Unknown", "XP", "Valor"};
  return MakeNames(kNames);
}
EnumNames NamesOf(HardCurrencyType) {
  static constexpr const char* kNames[] = {"Unknown", "Gems"};
  return MakeNames(kNames);
}
EnumNames NamesOf(EnergyCurrencyType) {
  static constexpr const char* kNames[] = {"Unknown", "VillageSiegeStamina"};
  return MakeNames(kNames);
}
EnumNames NamesOf(DungeonCurrencyType) {
  static constexpr const char* kNames[] = {"Unknown", "MainCurrency", "CurrencyToConvert"};
  return MakeNames(kNames);
}

}  // namespace morvane::gamestate
