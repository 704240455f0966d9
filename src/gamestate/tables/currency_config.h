#pragma once
// How each currency looks and what it is called.
#include <vector>

#include "foundation/text/text.h"
#include "gamestate/tables/currency_types.h"

namespace morvane::ui {
class BezierRewardFx;
class MessageBoxScreenFx;
}  // namespace morvane::ui

namespace morvane::gamestate {

// Describes one currency: exactly one of the five kinds is set.
struct CurrencyConfig final : Asset {
  DungeonCurrencyType dungeonCurrencyType = DungeonCurrencyType::Unknown;
  InventoryCurrencyType currencyType = InventoryCurrencyType::Unknown;
  InventoryItemType itemType = InventoryItemType::Unknown;
  HardCurrencyType hardCurrencyType = HardCurrencyType::Unknown;
  EnergyCurrencyType energyType = EnergyCurrencyType::Unknown;
  LocalizableTextProperty loca;                             // its name
  PictureRef image;                                         // also inside of texts
  TemplateRef<ui::BezierRewardFx> bezierRewardFx;           // flies it to its counter
  TemplateRef<ui::MessageBoxScreenFx> notEnoughMessageBox;  // may be missing
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct CurrencyAndItemConfig final : Asset {
  std::vector<AssetRef<CurrencyConfig>> currencyConfigs;
  PictureRef keyImage;
  PictureRef mapPieceImage;

  // Null for a currency that is not described. `Unknown` finds the first entry of another kind.
  const CurrencyConfig* GetConfig(DungeonCurrencyType type) const;
  const CurrencyConfig* GetConfig(InventoryCurrencyType type) const;
  const CurrencyConfig* GetConfig(InventoryItemType type) const;
  const CurrencyConfig* GetConfig(HardCurrencyType type) const;
  const CurrencyConfig* GetConfig(EnergyCurrencyType type) const;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::gamestate
