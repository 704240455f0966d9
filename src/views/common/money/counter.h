#pragma once
// Shows how much the player has of a currency: "- counter: gems". It costs nothing while the amount stands still.
#include <optional>

#include "engine/widgets/image.h"
#include "foundation/content/part.h"
#include "foundation/flow/easing.h"
#include "gamestate/tables/currency_config.h"
#include "ui/controls/localizable_text.h"

namespace morvane::views {

class CurrencyDisplay final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnEnable() override;  // shows the present amount at once
  void Update() override;
  void Show(double amount);

  AssetRef<CurrencyConfig> currency_;
  bool glides_ = false;  // to a new amount, instead of jumping
  Part<Image> icon_;
  Part<LocalizableText> text_;

  double amount_ = -1;
  double shown_ = -1;
  std::optional<DoubleEasing> easing_;
};

// Put on a text, it says what the dungeon earns in a minute.
class LocationIncomeDisplay final : public Component {
 private:
  void Update() override;
  double shown_ = -1;
};

}  // namespace morvane::views
