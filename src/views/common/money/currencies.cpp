#include "views/common/money/currencies.h"

#include "foundation/text/number_format.h"
#include "gamestate/database/transaction_db_manager.h"
#include "rules/dungeon/active_delvehold.h"
#include "ui/effects/effect_layer.h"
#include "ui/effects/reward_flight.h"
#include "ui/guidance/ui_manager.h"
#include "views/common/hud/places.h"
#include "views/common/screen_links.h"

namespace morvane::views {

static double DungeonAmount(DungeonCurrencyType type) {
  const Dungeon* dungeon = CurrentDungeon();
  if (!dungeon) return 0;
  return type == DungeonCurrencyType::MainCurrency ? ActiveDelvehold::Instance()->ShownCash()
                                                   : dungeon->fountain.Crystals();
}

double AmountOf(const CurrencyConfig& currency) {
  if (currency.dungeonCurrencyType != DungeonCurrencyType::Unknown) return DungeonAmount(currency.dungeonCurrencyType);
  const TransactionDBManager* database = TransactionDBManager::Instance();
  if (!database) return 0;
  const InventoryCurrencies& wallet = database->Live().inventory.currencies;
  if (currency.hardCurrencyType != HardCurrencyType::Unknown) return wallet.GetHardCurrency(currency.hardCurrencyType);
  if (currency.itemType != InventoryItemType::Unknown) return wallet.GetItem(currency.itemType);
  if (currency.currencyType != InventoryCurrencyType::Unknown) return wallet.GetCurrency(currency.currencyType);
  return wallet.GetEnergyCurrency(currency.energyType).value;
}

std::string AmountText(const CurrencyConfig& currency, double amount) {
  constexpr double kTooLong = 10'000'000;  // for a counter
  const bool showsAllDigits =
      currency.hardCurrencyType != HardCurrencyType::Unknown || currency.itemType == InventoryItemType::SummoningScroll;
  return showsAllDigits && amount < kTooLong ? std::to_string(ToInt<int32_t>(amount)) : ToFormattedString(amount);
}

// ---- flights

// The first of these that the scene has.
static std::vector<const char*> PlacesOf(const CurrencyConfig& currency) {
  if (currency.currencyType != InventoryCurrencyType::Unknown) return {kHeroButton};
  if (currency.hardCurrencyType != HardCurrencyType::Unknown) {
    return {kGemCounter, kNavigationBar, kLabyrinthShopButton};
  }
  switch (currency.itemType) {
    case InventoryItemType::Unknown: break;
    case InventoryItemType::SummoningScroll:
    case InventoryItemType::HeroDust: return {kVillageButton};
    case InventoryItemType::PhoenixAsh:
    case InventoryItemType::SpyGlass: return {kLabyrinthItemsButton};
    default: return {};
  }
  if (currency.energyType != EnergyCurrencyType::Unknown) return {kShopButton};
  if (currency.dungeonCurrencyType == DungeonCurrencyType::MainCurrency) return {kCashCounter};
  return {};
}

glm::vec2 DefaultEndPosition(const CurrencyConfig& currency) {
  for (const char* name : PlacesOf(currency)) {
    if (const SceneObject* place = FindPlace(name)) return ScreenPositionOf(*place);
  }
  return glm::vec2(0);
}

void PlayFx(const CurrencyConfig& currency, glm::vec2 from, std::function<void()> arrived) {
  FXLayerManager* effects = FXLayerManager::Instance();
  if (effects && currency.bezierRewardFx) {
    effects->PlayBezierFx(currency.bezierRewardFx, from, DefaultEndPosition(currency), std::move(arrived),
                          currency.image);
  } else if (arrived) {
    arrived();
  }
}

void FlyCash() {
  const SceneObject* bar = FindPlace(kNavigationBar);
  if (bar) PlayFx(LookOf(DungeonCurrencyType::MainCurrency), ScreenPositionOf(*bar));
}

// ---- what is missing

void ShowNotEnough(const CurrencyConfig& currency) {
  FXLayerManager* effects = FXLayerManager::Instance();
  if (effects && currency.notEnoughMessageBox) effects->ShowPopup(currency.notEnoughMessageBox);
}

void ShowNotEnough(const CostsContainer& costs) {
  const CostsContainer missing = costs.Missing(TransactionDBManager::Instance()->Live());
  if (!missing.currencyCosts.empty()) return ShowNotEnough(LookOf(missing.currencyCosts[0].type));
  if (!missing.itemCosts.empty()) return ShowNotEnough(LookOf(missing.itemCosts[0].type));
  if (!missing.hardCurrencyCosts.empty()) return ShowNotEnough(LookOf(missing.hardCurrencyCosts[0].type));
}

void OfferGems() {
  ShowNotEnough(LookOf(HardCurrencyType::Gems));
  Open(ScreenLink::Shop, {.anchor = ShopAnchor::Gems, .hidesNavigation = true});
}

}  // namespace morvane::views
