#pragma once
// One line of a reward or a price. Currencies, energy and what belongs to a dungeon carry the balance that the player
// has afterwards: applying such a line twice changes nothing more. Items and gems are added or taken.
#include <string>

#include "gamestate/tables/currency_types.h"

namespace morvane::gamestate {

struct GameDatabase;

struct CurrencyBalance {
  InventoryCurrencyType type = InventoryCurrencyType::Unknown;
  double amount = 0;
  double balance = 0;

  static CurrencyBalance FromReward(const GameDatabase& db, InventoryCurrencyType type, double amount);
  static CurrencyBalance FromCost(const GameDatabase& db, InventoryCurrencyType type, double amount);
  void Serialize(Archive& ar);
};

struct ItemAmount {
  InventoryItemType type = InventoryItemType::Unknown;
  int32_t amount = 0;
  void Serialize(Archive& ar);
};

struct HardCurrencyAmount {
  HardCurrencyType type = HardCurrencyType::Unknown;
  int32_t amount = 0;
  void Serialize(Archive& ar);
};

struct EnergyCurrencyAmount {
  EnergyCurrencyType type = EnergyCurrencyType::Unknown;
  double amount = 0;
  double balance = 0;
  int32_t timestamp = 0;  // when the balance holds, in unix seconds
  void Serialize(Archive& ar);
};

struct DungeonCurrencyReward {
  std::string locationId;
  std::string dungeonId;
  double amount = 0;
  double balance = 0;
  DungeonCurrencyType type = DungeonCurrencyType::Unknown;

  static DungeonCurrencyReward FromReward(const GameDatabase& db, const std::string& locationId,
                                          const std::string& dungeonId, DungeonCurrencyType type, double amount);
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
