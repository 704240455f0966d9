#pragma once
// The five kinds of currency. Their numbers are stored.
#include "foundation/storage/archive.h"

namespace morvane::gamestate {

// Counted in whole pieces.
enum class InventoryItemType : int32_t {
  Unknown,
  SummoningScroll,
  HeroDust,
  UpgradeMaterial,
  Gold,
  AncientCoin = 100,
  SpyGlass,
  PhoenixAsh,
};
EnumNames NamesOf(InventoryItemType);

enum class InventoryCurrencyType : int32_t { Unknown, XP, Valor };
EnumNames NamesOf(InventoryCurrencyType);

enum class HardCurrencyType : int32_t { Unknown, Gems };
EnumNames NamesOf(HardCurrencyType);

// Refills with time.
enum class EnergyCurrencyType : int32_t { Unknown, VillageSiegeStamina };
EnumNames NamesOf(EnergyCurrencyType);

// Every dungeon has its own: its cash, and the crystals that wait at the fountain.
enum class DungeonCurrencyType : int32_t { Unknown, MainCurrency, CurrencyToConvert };
EnumNames NamesOf(DungeonCurrencyType);

}  // namespace morvane::gamestate
