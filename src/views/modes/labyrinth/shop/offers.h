#pragma once
// One offer of the labyrinth's shop: on its shelf, and in the question before it is bought.
#include "engine/scene/group.h"
#include "engine/widgets/image.h"
#include "rules/dungeon/game_rules.h"
#include "rules/modes/labyrinth/shop/labyrinth_shop.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/screens/screen.h"

namespace morvane::views {

inline LabyrinthShopManager LabyrinthShop() { return LabyrinthShopManager(Rules()); }

// Its picture, its name, and how many are left.
class LabyrinthShopItemView final : public Component {
 public:
  void SetItemConfig(const LabyrinthShopBaseItem& offer);
  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> itemNameText_, stockSizeText_;
  Part<Image> itemImage_, itemFrame_;
  Part<SceneObject> lockedImage_;
  Part<Group> greyscale_;
};

// A text for each currency. Only that of the currency which the offer costs is shown.
class LabyrinthShopPrice final : public Component {
 public:
  void Show(const LabyrinthShopBaseItem& offer) const;
  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> ancientCoinCostText_, gemCostText_;
};

class LabyrinthShopEntry final : public Component {
 public:
  void OnShow(const LabyrinthShopBaseItem& offer);
  StatefulButton& Button() const { return *button_; }
  void Serialize(Archive& ar) override;

 private:
  Part<LabyrinthShopItemView> itemView_;
  Part<LabyrinthShopPrice> price_;
  Part<StatefulButton> button_;
  Part<SceneObject> soldOutLine_;
};

// Answers true when the player wants it and can have it. Else it says what is missing.
struct LabyrinthShopConfirmConfig {
  const LabyrinthShopBaseItem* itemConfig = nullptr;
};
class LabyrinthShopConfirmScreen final : public CloseableScreen<LabyrinthShopConfirmConfig, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void Confirm();

  Part<LocalizableText> headerText_, descriptionText_;
  Part<LabyrinthShopItemView> itemView_;
  Part<LabyrinthShopPrice> price_;
  Part<StatefulButton> purchaseBtn_;
};

}  // namespace morvane::views
