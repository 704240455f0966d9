#include "views/heroes/shop/gear_shop_screens.h"

#include <algorithm>

#include "foundation/text/number_format.h"
#include "foundation/text/time_format.h"
#include "rules/dungeon/game_rules.h"
#include "ui/screens/screen_controller.h"
#include "views/common/money/currencies.h"
#include "views/common/money/rewards.h"
#include "views/heroes/openers.h"

namespace morvane::views {

void OpenGearShop(OnClosed closed) { Menu().PushScreen(HeroScreens().gearShopScreen, {}, std::move(closed)); }

// ---- one offer

// Every offer can be bought once.
static constexpr int32_t kStock = 1;

void GearShopScreenEntry::OnShow(const GearShopEntryRef& offer) {
  entryData_ = offer;
  click_ = button_->Clicked.Connect([this] { Clicked(entryData_); });
  const GearData* gear = offer->GetGearData();
  gearCard_->Object().SetActive(gear);
  currencyCard_->SetActive(!gear);
  if (gear) {
    gearCard_->OnShow(std::make_shared<GearData>(*gear));
    gearCard_->SetTopBanner(GearCard::TopBannerMode::StockMode);
    cardClick_ = gearCard_->Clicked.Connect([this](const GearRef&) { Clicked(entryData_); });
  }
  const RewardsContainer& rewards = offer->rewards;
  if (!rewards.currencyRewards.empty()) {
    const CurrencyBalance& currency = rewards.currencyRewards.front();
    ShowCurrency(LookOf(currency.type), ToFormattedString(currency.amount));
  }
  if (!rewards.itemRewards.empty()) {
    const ItemAmount& items = rewards.itemRewards.front();
    ShowCurrency(LookOf(items.type), std::to_string(items.amount));
  }
  saleBanner_->SetActive(offer->salePercentage > 0);
  saleText_->SetText(offer->salePercentage);
  UpdateStock();
}

void GearShopScreenEntry::ShowCurrency(const CurrencyConfig& currency, const std::string& amount) {
  currencyImage_->sprite = currency.image;
  currencyName_->SetText(currency.loca.LocalizedText());
  amountText_->SetText(amount);
}

void GearShopScreenEntry::UpdateStock() {
  costDisplay_->OnShow(entryData_->costs);
  const int32_t left = kStock - entryData_->purchaseCount;
  if (left <= 0) cardClick_.End();
  button_->SetEnabled(left > 0);
  buttonContainer_->SetActive(left > 0);
  soldOut_->SetActive(left <= 0);
  if (stockCountText_) stockCountText_->SetText(left, kStock);
  gearCard_->SetStock(left, kStock);
}

void GearShopScreenEntry::HideControls() {
  button_->SetEnabled(false);
  buttonContainer_->SetActive(false);
  soldOut_->SetActive(false);
}

void GearShopScreenEntry::Serialize(Archive& ar) {
  ar("button", button_);
  ar("buttonContainer", buttonContainer_);
  ar("soldOut", soldOut_);
  ar("costDisplay", costDisplay_);
  ar("gearCard", gearCard_);
  ar("currencyCard", currencyCard_);
  ar("currencyImage", currencyImage_);
  ar.Optional("stockCountText", stockCountText_);
  ar("amountText", amountText_);
  ar("currencyName", currencyName_);
  ar("saleBanner", saleBanner_);
  ar("saleText", saleText_);
}

// ---- the shop

void GearShopScreen::OnShow(bool firstTime) {
  GearShopManager& shop = Rules().gearShop;
  const bool isNewStock = shop.UpdateShopStock();
  if (firstTime) {
    restockBtn_->Text()->SetText(shop.config.restockGemCost);
    Listen(restockBtn_->Clicked, [this, &shop] {
      Menu().PushScreen(HeroScreens().gearShopRestockScreen, {shop.config.restockGemCost},
                        [screen = Ref(this), &shop](bool wantsTo) {
                          if (wantsTo && screen && shop.TriggerRestockViaGems()) screen->Build();
                        });
    });
    Listen(shopNavigationSubUI_->OnScreenChange, [this] { Close(); });
  }
  if (firstTime || isNewStock) Build();
}

// Items, then what gold buys, then what gems buy.
void GearShopScreen::Build() {
  clicks_.clear();
  gearEntries_.Clear();
  const std::vector<GearShopEntryRef> offers = Rules().gearShop.ShopEntries();
  for (const GearShopEntryRef& offer : offers) {
    if (offer->GetGearData()) AddEntry(offer, *entryContainer_);
  }
  for (const GearShopEntryRef& offer : offers) {
    if (!offer->GetGearData() && !offer->costs.itemCosts.empty()) AddEntry(offer, *entryContainer_);
  }
  for (const GearShopEntryRef& offer : offers) {
    if (!offer->GetGearData() && !offer->costs.hardCurrencyCosts.empty()) AddEntry(offer, *currencyContainer_);
  }
}

void GearShopScreen::AddEntry(const GearShopEntryRef& offer, SceneObject& container) {
  GearShopScreenEntry& entry = gearEntries_.Add(gearShopEntryPrefab_, container);
  entry.OnShow(offer);
  clicks_.push_back(entry.Clicked.Connect([this](const GearShopEntryRef& tapped) { AskToBuy(tapped); }));
}

void GearShopScreen::Update() {
  GearShopManager& shop = Rules().gearShop;
  shopRefreshDateText_->SetText(TimespanToShortFormattedString(shop.GetShopRefreshTimeSpan(), 2));
  if (shop.UpdateShopStock()) Build();
  const uint64_t revision = Rules().db.Revision();  // money may also come as a gift
  if (std::exchange(shownRevision_, revision) == revision) return;
  for (const Ref<GearShopScreenEntry>& entry : gearEntries_.All()) entry->UpdateStock();
}

void GearShopScreen::AskToBuy(const GearShopEntryRef& offer) {
  const auto closed = [screen = Ref(this), offer](bool wantsTo) {
    if (wantsTo && screen) screen->Buy(offer);
  };
  if (offer->GetGearData()) {
    Menu().PushScreen(HeroScreens().gearShopPurchaseGearScreen, {offer}, closed);
  } else {
    Menu().PushScreen(HeroScreens().gearShopPurchaseCurrencyScreen, {offer}, closed);
  }
}

void GearShopScreen::Buy(const GearShopEntryRef& offer) {
  GearShopManager& shop = Rules().gearShop;
  const std::vector<GearShopEntryRef> offers = shop.ShopEntries();
  if (std::ranges::find(offers, offer) == offers.end()) return ShowNotInStock(shop.GetShopRefreshTimeSpan());
  const auto rewards = shop.TriggerPurchaseEntry(*offer);
  if (!rewards) return;
  PlayMenuSound(purchaseSfx_);
  ShowRewardScreen(*rewards);
}

void GearShopScreen::OnHide(bool lastTime) {
  if (!lastTime) return;
  clicks_.clear();
  gearEntries_.Clear();
}

void GearShopScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("shopNavigationSubUI", shopNavigationSubUI_);
  ar("shopRefreshDateText", shopRefreshDateText_);
  ar("restockBtn", restockBtn_);
  ar("purchaseSfx", purchaseSfx_);
  ar("gearShopEntryPrefab", gearShopEntryPrefab_);
  ar("entryContainer", entryContainer_);
  ar("currencyContainer", currencyContainer_);
}

// ---- the question before a purchase

void GearShopPurchaseScreen::OnShow(bool firstTime) {
  costsDisplay_->OnShow(config.gearShopEntry->costs);  // the player may come back with gems
  if (!firstTime) return;
  purchaseBtn_->mustBeRead = true;
  Listen(purchaseBtn_->Clicked, [this] { Close(true); });
  Listen(purchaseBtn_->DisabledClicked, [this] { SayWhatIsMissing(); });
  ShowOffer();
}

void GearShopPurchaseScreen::Update() {
  purchaseBtn_->SetState(Rules().gearShop.CanPurchaseItem(*config.gearShopEntry));
}

void GearShopPurchaseScreen::SayWhatIsMissing() const {
  const CostsContainer& costs = config.gearShopEntry->costs;
  if (!costs.hardCurrencyCosts.empty()) return OfferGems();
  ShowNotEnough(costs);
}

void GearShopPurchaseScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("purchaseBtn", purchaseBtn_);
  ar("costsDisplay", costsDisplay_);
}

void GearShopPurchaseGearScreen::ShowOffer() {
  const auto item = std::make_shared<GearData>(*config.gearShopEntry->GetGearData());
  gearHeader_->OnShow(item);
  gearCard_->OnShow(item);
  gearStats_->OnShow(item);
  canBeEquippedView_->OnShow(*item);
}

void GearShopPurchaseGearScreen::Serialize(Archive& ar) {
  GearShopPurchaseScreen::Serialize(ar);
  ar("gearHeader", gearHeader_);
  ar("gearCard", gearCard_);
  ar("gearStats", gearStats_);
  ar("canBeEquippedView", canBeEquippedView_);
}

void GearShopPurchaseCurrencyScreen::ShowOffer() {
  const RewardsContainer& rewards = config.gearShopEntry->rewards;
  if (!rewards.currencyRewards.empty()) {
    headerText_->SetText(LookOf(rewards.currencyRewards.front().type).loca.LocalizedText());
  }
  if (!rewards.itemRewards.empty()) {
    headerText_->SetText(LookOf(rewards.itemRewards.front().type).loca.LocalizedText());
  }
  gearShopEntry_->OnShow(config.gearShopEntry);
  gearShopEntry_->HideControls();
}

void GearShopPurchaseCurrencyScreen::Serialize(Archive& ar) {
  GearShopPurchaseScreen::Serialize(ar);
  ar("headerText", headerText_);
  ar("gearShopEntry", gearShopEntry_);
}

// ---- new stock for gems

void GearShopRestockScreen::OnShow(bool firstTime) {
  restockBtn_->SetState(Rules().gearShop.CanRestockViaGems());
  if (!firstTime) return;
  restockBtn_->Text()->SetText(config.gemCost);
  restockBtn_->mustBeRead = true;
  Listen(restockBtn_->Clicked, [this] { Restock(); });
  Listen(restockBtn_->DisabledClicked, [this] { Restock(); });
}

void GearShopRestockScreen::Restock() {
  if (Rules().gearShop.CanRestockViaGems()) return Close(true);
  OfferGems();
}

void GearShopRestockScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("restockBtn", restockBtn_);
}

}  // namespace morvane::views
