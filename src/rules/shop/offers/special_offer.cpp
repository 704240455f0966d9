#include "rules/shop/offers/special_offer.h"

#include "foundation/content/problems.h"
#include "foundation/remote_numbers.h"

namespace morvane::rules {

// The server may also say 0 or less: then it does not begin.
TimeSpan SpecialOfferConfig::OfferDuration() const {
  if (durationKey_.empty()) durationKey_ = "offers." + offerId + ".duration";
  if (RemoteValue(durationKey_, 1.0) <= 0) return TimeSpan();
  return RemoteMinutes(durationKey_, offerDuration.Timespan());
}

bool SpecialOfferConfig::IsActive(const GameDatabase& db) const {
  const StatisticsTimedEventsEntry* event = Event(db);
  return event && !event->HasEndDate();
}

bool SpecialOfferConfig::HasBeenShown(const GameDatabase& db) const {
  const StatisticsTimedEventsEntry* event = Event(db);
  return event && event->HasEndDate();
}

DateTime SpecialOfferConfig::GetEndDate(const GameDatabase& db, DateTime now) const {
  const StatisticsTimedEventsEntry* event = Event(db);
  if (!event) return now;
  return event->HasEndDate() ? event->EndDate() : NotFarAhead(event->StartDate(), now) + OfferDuration();
}

bool SpecialOfferConfig::HasBeenPurchased(const GameDatabase& db) const {
  return db.inventory.premiumPurchases.HasPurchasedConsumable(purchaseConfig->productId);
}

bool SpecialOfferConfig::CanStart(const GameDatabase& db) const {
  const StatisticsTimedEventsEntry* event = Event(db);
  if (event && !(repeatable && event->HasEndDate())) return false;
  return !HasBeenPurchased(db) && startConditionList.Evaluate() && OfferDuration() >= TimeSpan::FromSeconds(1);
}

void SpecialOfferConfig::Serialize(Archive& ar) {
  ar.Id("offerId", offerId);
  ar("offerDuration", offerDuration);
  ar("repeatable", repeatable);
  ar("offerValueText", offerValueText);
  ar("offerHeader", offerHeader);
  ar("startConditionList", startConditionList);
  ar("purchaseConfig", purchaseConfig);
  ar("specialOfferScreen", specialOfferScreen);
  ar("specialOfferRewardScreen", specialOfferRewardScreen);
}

void SpecialOfferConfig::Check(Problems& problems) const {
  if (offerDuration.Timespan() <= TimeSpan()) problems.Add("offerDuration", "must be above 0");
  if (purchaseConfig && purchaseConfig->purchaseType != PremiumPurchaseType::Consumable) {
    problems.Add("purchaseConfig", "must be a Consumable, or the offer never counts as bought");
  }
}

const SpecialOfferConfig* SpecialOfferList::Find(std::string_view offerId) const {
  for (const AssetRef<SpecialOfferConfig>& offer : specialOfferList) {
    if (offer->offerId == offerId) return offer.Get();
  }
  return nullptr;
}

int32_t GetWorthInLevels(const HeroManagementConfig& costs, double xp, double valor) {
  constexpr int32_t kHighest = 999;
  double xpCost = 0, valorCost = 0;
  int32_t level = 0;
  while (level < kHighest && xp >= xpCost && valor >= valorCost) {
    ++level;
    xpCost += costs.GetUpgradeXpCost(level);
    valorCost += costs.GetDueValorCost(level);
  }
  return level;
}

}  // namespace morvane::rules
