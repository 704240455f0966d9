#pragma once
// The labyrinth's shop, a tab beside the gear shop. It opens in the village and in the labyrinth.
#include <vector>

#include "views/common/countdown.h"
#include "views/common/hud/shop_navigation.h"
#include "views/common/money/rewards.h"
#include "views/modes/labyrinth/shop/offers.h"

namespace morvane::views {

class LabyrinthShopScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void Update() override;
  void FillShelves();
  void RenewWhenDue();
  void ShowOffers();
  void OfferRestock();
  void AskToBuy(const LabyrinthShopBaseItem& offer);

  Part<Countdown> shopRefreshDateText_;
  Part<StatefulButton> restockBtn_;
  Part<ShopNavigationSubUI> shopNavigationSubUi_;
  Part<SceneObject> heroShelf_, rewardShelf_;
  TemplateRef<LabyrinthShopEntry> entryTemplate_;
  TemplateRef<LabyrinthShopConfirmScreen> confirmScreen_;
  TemplateRef<PayGemForRewardConfirmScreen> restockScreen_;

  Rows<LabyrinthShopEntry> entries_;  // in the order of the offers
  double nextRenewal_ = 0;            // on the world's clock
};

}  // namespace morvane::views
