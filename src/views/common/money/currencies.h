#pragma once
// How currencies look, wherever they appear: picture and name, the way to their counter, and what the player is told
// when he has too little.
//
//   icon->sprite = LookOf(HardCurrencyType::Gems).image;
//   PlayFx(LookOf(reward.type), ScreenPositionOf(chest));
//   Listen(buyButton->DisabledClicked, [this] { ShowNotEnough(costs_); });
#include <functional>
#include <glm/vec2.hpp>
#include <string>

#include "gamestate/rewards/costs.h"
#include "gamestate/tables/currency_config.h"
#include "ui/lifecycle.h"

namespace morvane::views {

// An empty one for a currency that is not described.
template <class Type>
const CurrencyConfig& LookOf(Type currency) {
  static const CurrencyConfig none;
  const auto* table = Lifecycle::Instance()->Config().Find<CurrencyAndItemConfig>();
  const CurrencyConfig* look = table ? table->GetConfig(currency) : nullptr;
  return look ? *look : none;
}

// The amount that its counter shows.
double AmountOf(const CurrencyConfig& currency);
// Gems and scrolls to the last digit, everything else in short: "12.3k".
std::string AmountText(const CurrencyConfig& currency, double amount);

// Where the currency flies to, in pixels of the screen: its counter, or the button behind which it is used. Without
// any of them it is the upper left corner.
glm::vec2 DefaultEndPosition(const CurrencyConfig& currency);
void PlayFx(const CurrencyConfig& currency, glm::vec2 from, std::function<void()> arrived = nullptr);
void FlyCash();  // from the bar below to its counter

// A short notice. Nothing when the designer gave none.
void ShowNotEnough(const CurrencyConfig& currency);
void ShowNotEnough(const CostsContainer& costs);  // about the first that the player cannot pay
// Tells the player that he lacks gems, and opens the shop that sells them.
void OfferGems();

}  // namespace morvane::views
