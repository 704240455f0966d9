#include "rules/modes/village/hunt/stamina.h"

#include <algorithm>
#include <cmath>

#include "foundation/base/to_int.h"
#include "foundation/remote_numbers.h"
#include "gamestate/transactions/village.h"

namespace morvane::rules {

int32_t Stamina::Max() const { return RemoteAmount("villageSiegeHunt.stamina.max", config_.defaultMaxStamina); }

int32_t Stamina::RefillAmount() const {
  return RemoteAmount("villageSiegeHunt.stamina.refillAmount", config_.defaultStaminaRefillAmount);
}

int32_t Stamina::RefillGemCost() const {
  return RemoteAmount("villageSiegeHunt.stamina.refillGemCost", config_.defaultStaminaRefillGemCost);
}

double Stamina::RegenerationPerSecond() const {
  const double perMinute =
      RemoteValue("villageSiegeHunt.stamina.regenerationPerMinute", config_.defaultStaminaRegenerationPerMinute);
  return std::isfinite(perMinute) && perMinute > 0 ? perMinute / 60 : 0;
}

InventoryCurrencies::EnergyValue Stamina::Stored() const {
  return db_.Live().inventory.currencies.GetEnergyCurrency(EnergyCurrencyType::VillageSiegeStamina);
}

double Stamina::Precise() const {
  const auto [amount, since] = Stored();
  if (amount >= Max()) return std::floor(amount);
  const double seconds = std::max(0.0, (clock_.UtcNow() - since).TotalSeconds());
  return std::min<double>(amount + seconds * RegenerationPerSecond(), Max());
}

int32_t Stamina::Whole() const { return ToInt<int32_t>(std::floor(Precise())); }

double Stamina::After(double change) const {
  const double amount = std::max(0.0, Precise() + change);
  return amount > Max() ? std::floor(amount) : amount;
}

// ---- how long it takes

std::optional<TimeSpan> Stamina::TimeToGrow(double amount) const {
  constexpr double kAsGoodAsNever = 10 * 365 * 24 * 3600.0;
  const double rate = RegenerationPerSecond();
  if (rate == 0 || amount / rate > kAsGoodAsNever) return std::nullopt;
  return TimeSpan::FromSeconds(amount / rate);
}

std::optional<TimeSpan> Stamina::NextStaminaIn() const {
  const double now = Precise();
  if (now >= Max()) return TimeSpan();
  const std::optional<TimeSpan> growing = TimeToGrow(std::floor(now) + 1 - now);
  if (!growing) return std::nullopt;
  const DateTime time = clock_.UtcNow();
  const TimeSpan untilItGrows = NotFarAhead(Stored().timestamp, time) - time;  // when the clock was set back
  return std::max(untilItGrows, TimeSpan()) + *growing;
}

std::optional<TimeSpan> Stamina::TimeUntilStaminaFull() const {
  const std::optional<TimeSpan> growing = TimeToGrow(std::max(0.0, Max() - Precise()));
  if (!growing) return std::nullopt;
  return std::max(*growing, TimeSpan::FromMinutes(5));
}

// ---- for gems

bool Stamina::TriggerRefill() const {
  if (db_.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems) < RefillGemCost()) return false;
  CurrencyRefillWithGemsTransaction_v2 refill{.refillType = RefillType::VillageSiegeStamina,
                                              .costGems = RefillGemCost()};
  const double amount = RefillAmount();
  refill.rewards->AddReward(EnergyCurrencyAmount{EnergyCurrencyType::VillageSiegeStamina, amount, Precise() + amount,
                                                 ToUnixtime(clock_.UtcNow())});
  return db_.ApplyTransaction(refill);
}

}  // namespace morvane::rules
