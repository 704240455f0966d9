#include "views/common/hud/shop_navigation.h"

#include "foundation/text/time_format.h"
#include "ui/effects/effect_layer.h"
#include "ui/lifecycle.h"
#include "ui/screens/screen_controller.h"
#include "views/common/classes.h"
#include "views/common/hud/navigation.h"

namespace morvane::views {

bool IsAllowedNavigationState(ScreenLink shop) {
  return shop == ScreenLink::GearShop || shop == ScreenLink::LabyrinthShop;
}

void ShopNavigationSubUI::Awake() {
  const auto leadsTo = [this](const Part<StatefulButton>& tab, ScreenLink shop) {
    if (!tab) return;
    tab->Object().SetActive(IsAllowedNavigationState(shop));
    tab->SetSelected(shop == shop_);
    Listen(tab->Clicked, [this, shop] {
      if (shop != shop_) GoTo(shop);
    });
  };
  leadsTo(gemShop_, ScreenLink::Shop);
  leadsTo(labyrinth_, ScreenLink::LabyrinthShop);
  leadsTo(gear_, ScreenLink::GearShop);
}

// When the player lacked gems in a shop, the one for gems has opened on top of it. He returns to that shop, or leaves
// it as well.
void ShopNavigationSubUI::GoTo(ScreenLink shop) {
  for (ShopNavigationSubUI* tabs : Menu().Object().AllBelow<ShopNavigationSubUI>()) {
    const IScreen* open = tabs->Object().GetAbove<IScreen>();
    if (!open || open->IsClosing()) continue;
    if (!Menu().CloseAbove(*open) || tabs->shop_ == shop) return;
    tabs->OnScreenChange();
  }
  Open(shop, {.hidesNavigation = true});
}

void ShopNavigationSubUI::OnEnable() { SelectInNavigation(NavState::Shop); }

// A screen that lay below this one has marked its own button by now.
void ShopNavigationSubUI::OnDisable() {
  const ScreenController* menu = ScreenController::MenuInstance();
  const IScreen* top = menu ? menu->GetCurrentScreen() : nullptr;
  if (!top || top == Object().GetAbove<IScreen>()) SelectInNavigation(NavState::Home);
}

void ShopNavigationSubUI::Serialize(Archive& ar) {
  ar("shop", shop_);
  ar.Optional("gemShop", gemShop_);
  ar("labyrinth", labyrinth_);
  ar("gear", gear_);
}

void ShowNotInStock(TimeSpan untilRestock) {
  const auto* config = Lifecycle::Instance()->Config().Find<CommonViewsConfig>();
  FXLayerManager* effects = FXLayerManager::Instance();
  if (!config || !effects) return;
  effects->ShowPopup(config->notInStock.LocalizedText(),
                     config->notInStockText.Filled({TimespanToShortFormattedString(untilRestock, 2)}));
}

}  // namespace morvane::views
