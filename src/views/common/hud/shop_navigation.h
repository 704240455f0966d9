#pragma once
// The tabs that lead from one shop to the next.
//
//   - shop_tabs shopNavigation: {shop: GearShop}
#include "foundation/content/part.h"
#include "ui/controls/button.h"
#include "views/common/screen_links.h"

namespace morvane::views {

// Whether a tab leads to that shop. The one for gems has its own button in the bar.
bool IsAllowedNavigationState(ScreenLink shop);

class ShopNavigationSubUI final : public Component {
 public:
  // Another tab was chosen: the shop closes, the other one opens by itself.
  Signal<> OnScreenChange;

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  static void GoTo(ScreenLink shop);

  ScreenLink shop_ = ScreenLink::None;  // where the player is
  Part<StatefulButton> gemShop_, labyrinth_, gear_;
};

// Tells the player that an offer is sold out.
void ShowNotInStock(TimeSpan untilRestock);

}  // namespace morvane::views
