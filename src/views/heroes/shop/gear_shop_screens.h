#pragma once
// The gear shop, and the questions it asks before it takes money.
#include "gamestate/tables/currency_config.h"
#include "rules/heroes/shop/gear_shop_manager.h"
#include "ui/controls/button.h"
#include "ui/screens/screen.h"
#include "ui/sound/sounds.h"
#include "views/common/cards/gear_card.h"
#include "views/common/hud/shop_navigation.h"
#include "views/common/money/costs_display.h"
#include "views/heroes/gear/gear_widgets.h"

namespace morvane::views {

// One offer.
class GearShopScreenEntry final : public Component {
 public:
  Signal<const GearShopEntryRef&> Clicked;

  void OnShow(const GearShopEntryRef& offer);
  void UpdateStock();
  void HideControls();  // it is only to be looked at
  void Serialize(Archive& ar) override;

 private:
  void ShowCurrency(const CurrencyConfig& currency, const std::string& amount);

  Part<StatefulButton> button_;
  Part<SceneObject> buttonContainer_, soldOut_;
  Part<CostsDisplay> costDisplay_;
  Part<GearCard> gearCard_;
  Part<SceneObject> currencyCard_;
  Part<Image> currencyImage_;
  Part<LocalizableText> stockCountText_, amountText_, currencyName_, saleText_;
  Part<SceneObject> saleBanner_;
  GearShopEntryRef entryData_;
  Connection click_, cardClick_;
};

class GearShopScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void Update() override;
  void Build();
  void AddEntry(const GearShopEntryRef& offer, SceneObject& container);
  void AskToBuy(const GearShopEntryRef& offer);
  void Buy(const GearShopEntryRef& offer);

  Part<ShopNavigationSubUI> shopNavigationSubUI_;
  Part<LocalizableText> shopRefreshDateText_;
  Part<StatefulButton> restockBtn_;
  AudioClipWithVolumeConfig purchaseSfx_;
  TemplateRef<GearShopScreenEntry> gearShopEntryPrefab_;
  Part<SceneObject> entryContainer_, currencyContainer_;
  Rows<GearShopScreenEntry> gearEntries_;
  uint64_t shownRevision_ = 0;
  std::vector<Connection> clicks_;
};

// Both answer whether the player wants to buy.
struct GearShopPurchaseConfig {
  GearShopEntryRef gearShopEntry;
};
class GearShopPurchaseScreen : public CloseableScreen<GearShopPurchaseConfig, bool> {
 public:
  void Serialize(Archive& ar) override;

 protected:
  void OnShow(bool firstTime) override;
  void Update() override;
  virtual void ShowOffer() = 0;

 private:
  void SayWhatIsMissing() const;
  Part<StatefulButton> purchaseBtn_;
  Part<CostsDisplay> costsDisplay_;
};

class GearShopPurchaseGearScreen final : public GearShopPurchaseScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void ShowOffer() override;
  Part<GearHeader> gearHeader_;
  Part<GearCard> gearCard_;
  Part<GearStatsUi> gearStats_;
  Part<GearCanBeEquippedView> canBeEquippedView_;
};

class GearShopPurchaseCurrencyScreen final : public GearShopPurchaseScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void ShowOffer() override;
  Part<LocalizableText> headerText_;
  Part<GearShopScreenEntry> gearShopEntry_;
};

struct GearShopRestockConfig {
  int32_t gemCost = 0;
};
class GearShopRestockScreen final : public CloseableScreen<GearShopRestockConfig, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void Restock();
  Part<StatefulButton> restockBtn_;
};

}  // namespace morvane::views
