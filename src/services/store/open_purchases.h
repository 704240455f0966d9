#pragma once
// All that was paid for and is not yet confirmed to the store, whether the player has just bought it or the store
// reports it from an earlier run. A purchase is recorded, which grants it once however often that is done, and it is
// confirmed only when that record is safe and still part of the game. Until then the store remembers it for us.
#include <list>
#include <memory>

#include "foundation/base/random.h"
#include "foundation/content/main_config.h"
#include "foundation/time/clock.h"
#include "gamestate/database/transaction_db_manager.h"
#include "services/backend/sync/transaction_wait_util.h"
#include "services/store/store.h"

namespace morvane::services {

// One purchase on its way. Whoever began it may watch it, or forget it.
struct Purchase {
  enum class State { Asked, Failed, Paid, Recorded, Confirmed };

  State state = State::Asked;
  const PremiumPurchaseConfig* product = nullptr;  // null for one that the store reported by itself
  std::string failure;                             // as the store names it
  PremiumShopPurchaseData report;
};

class OpenPurchases {
 public:
  OpenPurchases(Store& store, TransactionDBManager& db, TransactionWaitUtil& acknowledged, const Clock& clock,
                Random& random)
      : store_(store), db_(db), acknowledged_(acknowledged), clock_(clock), random_(random) {}

  void Add(std::shared_ptr<Purchase> paid);
  void Settle(const MainConfig& config);  // takes each as far as it can go now
  size_t Count() const { return entries_.size(); }

 private:
  struct Entry {
    std::shared_ptr<Purchase> purchase;
    bool isReported = false;  // by the store itself, and not taken up yet
    int32_t records = 0;      // how often it was recorded in this run
    double retriesAt = 0;     // after a refusal, by the steady clock
    bool isAcknowledged = false;
    Connection acknowledgement;
  };
  bool Settle(Entry& entry, const MainConfig& config);
  bool IsLost(const Purchase& purchase) const;
  void Record(Entry& entry, const PremiumPurchaseConfig& product, const MainConfig& config);
  void AwaitAcknowledgement(Entry& entry);
  void CompletePurchase(Purchase& purchase);

  Store& store_;
  TransactionDBManager& db_;
  TransactionWaitUtil& acknowledged_;
  const Clock& clock_;
  Random& random_;
  std::list<Entry> entries_;
};

}  // namespace morvane::services
