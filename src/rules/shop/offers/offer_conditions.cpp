#include "rules/shop/offers/offer_conditions.h"

#include "foundation/flow/stored_version.h"
#include "foundation/time/clock.h"
#include "gamestate/database/transaction_db_manager.h"

namespace morvane::rules {

static const GameDatabase* Live() {
  const TransactionDBManager* db = TransactionDBManager::Instance();
  return db ? &db->Live() : nullptr;
}

bool SpecialOfferActiveCondition::Evaluate() {
  return offerConfig && Live() && Eval(shouldBe, offerConfig->IsActive(*Live()));
}
void SpecialOfferActiveCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar.Main("offerConfig", offerConfig);
  ar("shouldBe", shouldBe);
}

bool SpecialOfferHasBeenShownCondition::Evaluate() {
  if (!offerConfig || !Live() || !offerConfig->HasBeenShown(*Live())) return false;
  const DateTime now = Clock::Instance()->UtcNow();
  return (now - offerConfig->GetEndDate(*Live(), now)).TotalMinutes() >= minutesDelayed;
}
void SpecialOfferHasBeenShownCondition::Serialize(Archive& ar) {
  const int32_t version = StoredVersion(ar, 2);
  if (version == 1 || version == 2) ar.Main("offerConfig", offerConfig);
  if (version == 2) ar("minutesDelayed", minutesDelayed);
}

bool PointInLifetimeCondition::Evaluate() {
  return Live() &&
         (Clock::Instance()->UtcNow() - Live()->statistics.meta.FirstStart()).TotalMinutes() >= minutesInLifetime;
}
void PointInLifetimeCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar.Main("minutesInLifetime", minutesInLifetime);
}

}  // namespace morvane::rules
