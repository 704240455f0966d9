/*
 * Stores the descriptions of currencies and finds the one for a given type. Each kind of currency
 * has its own field in `CurrencyConfig`, and the argument's enum type decides, through the
 * `GetConfig` overload, which field is searched.
 */
#include "gamestate/tables/currency_config.h"

#include "foundation/content/problems.h"

namespace morvane::gamestate {

void CurrencyConfig::Serialize(Archive& ar) {
  ar("dungeonCurrencyType", dungeonCurrencyType);
  ar("currencyType", currencyType);
  ar("itemType", itemType);
  ar("hardCurrencyType", hardCurrencyType);
  ar("energyType", energyType);
  ar("loca", loca);
  ar("image", image);
  ar("bezierRewardFx", bezierRewardFx);
  ar.Optional("notEnoughMessageBox", notEnoughMessageBox);
}
void CurrencyConfig::Check(Problems& problems) const {
  // Each comparison counts as 0 or 1, so the sum is the number of kinds set. An entry with both an
  // item and a hard currency gives 2 and is reported, as is one with none.
  const int kinds = (dungeonCurrencyType != DungeonCurrencyType::Unknown) +
                    (currencyType != InventoryCurrencyType::Unknown) + (itemType != InventoryItemType::Unknown) +
                    (hardCurrencyType != HardCurrencyType::Unknown) + (energyType != EnergyCurrencyType::Unknown);
  if (kinds != 1) problems.Add("describes " + std::to_string(kinds) + " currencies instead of one");
}

// The member pointer lets one search serve all five kinds; `Type` is deduced from both the field
// and the value, so a mismatch does not compile. Entries are tried in authored order, so if two
// describe the same currency the first wins.
template <class Type>
static const CurrencyConfig* Find(const std::vector<AssetRef<CurrencyConfig>>& configs, Type CurrencyConfig::*kind,
                                  Type type) {
  for (const auto& config : configs) {
    if ((*config).*kind == type) return config.Get();
  }
  return nullptr;
}
const CurrencyConfig* CurrencyAndItemConfig::GetConfig(DungeonCurrencyType type) const {
  return Find(currencyConfigs, &CurrencyConfig::dungeonCurrencyType, type);
}
const CurrencyConfig* CurrencyAndItemConfig::GetConfig(InventoryCurrencyType type) const {
  return Find(currencyConfigs, &CurrencyConfig::currencyType, type);
}
const CurrencyConfig* CurrencyAndItemConfig::GetConfig(InventoryItemType type) const {
  return Find(currencyConfigs, &CurrencyConfig::itemType, type);
}
const CurrencyConfig* CurrencyAndItemConfig::GetConfig(HardCurrencyType type) const {
  return Find(currencyConfigs, &CurrencyConfig::hardCurrencyType, type);
}
const CurrencyConfig* CurrencyAndItemConfig::GetConfig(EnergyCurrencyType type) const {
  return Find(currencyConfigs, &CurrencyConfig::energyType, type);
}
void CurrencyAndItemConfig::Serialize(Archive& ar) {
  ar("currencyConfigs", currencyConfigs);
  ar("keyImage", keyImage);
  ar("mapPieceImage", mapPieceImage);
}

}  // namespace morvane::gamestate
