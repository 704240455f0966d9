#pragma once
// Begins and ends the special offers, while the player is in the main scene.
#include "foundation/time/clock.h"
#include "gamestate/database/transaction_db_manager.h"
#include "rules/shop/offers/special_offer.h"

namespace morvane::rules {

class SpecialOfferManager {
 public:
  SpecialOfferManager(const SpecialOfferList& offers, TransactionDBManager& db, const Clock& clock)
      : offers_(offers), db_(db), clock_(clock) {}

  Signal<> SpecialOffersChanged;
  void Update();  // once a frame

 private:
  bool Change(Transaction transaction);

  const SpecialOfferList& offers_;
  TransactionDBManager& db_;
  const Clock& clock_;
  double restsUntil_ = 0;  // after a refusal, by the steady clock
};

}  // namespace morvane::rules
