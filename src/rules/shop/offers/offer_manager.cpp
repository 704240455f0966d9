#include "rules/shop/offers/offer_manager.h"

#include "gamestate/transactions/boosts.h"
#include "rules/dungeon/dungeon_config_service.h"

namespace morvane::rules {

static constexpr double kRest = 10;  // seconds

void SpecialOfferManager::Update() {
  if (!db_.IsReady() || clock_.SteadySeconds() < restsUntil_) return;
  const DateTime now = clock_.UtcNow();
  const GameDatabase& game = db_.Live();
  const bool mayStart = DungeonConfigService::ShowBeginnerBundles();
  for (const AssetRef<SpecialOfferConfig>& offer : offers_.specialOfferList) {
    if (offer->IsActive(game)) {
      const bool isOver = now >= offer->GetEndDate(game, now) || offer->HasBeenPurchased(game);
      if (isOver && !Change(TimedEventsStopTransaction{offer->offerId, ToUnixtime(now)})) return;
    } else if (mayStart && offer->CanStart(game)) {
      if (!Change(TimedEventsStartTransaction{offer->offerId, ToUnixtime(now)})) return;
    }
  }
}

bool SpecialOfferManager::Change(Transaction transaction) {
  if (!db_.ApplyTransaction(std::move(transaction))) {
    restsUntil_ = clock_.SteadySeconds() + kRest;
    return false;
  }
  SpecialOffersChanged();
  return true;
}

}  // namespace morvane::rules
