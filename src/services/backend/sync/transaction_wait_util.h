#pragma once
// Waits until a transaction is safe: acknowledged by the server or, in a game without one, on the disk.
//
//   if (!db.ApplyTransaction(purchase)) return;
//   wait_ = backend.acknowledged.AddCallback(db.LatestLiveTransaction(), [this] { ConfirmToStore(); });
//
// The callback comes in a later frame. It never comes once its connection has ended, or when a restore has replaced the
// game, and it may take as long as the server is away.
#include "foundation/base/signal.h"

namespace morvane::services {

class TransactionWaitUtil {
 public:
  [[nodiscard]] Connection AddCallback(uint64_t transactionId, std::function<void()> callback);
  // Calls those up to this id, the one that was added last first.
  void ProcessUpdates(uint64_t acknowledged);
  void Clear() { waiting_.clear(); }

 private:
  struct Waiting {
    uint64_t transactionId;
    Signal<> done;
  };
  std::vector<Waiting> waiting_;
};

}  // namespace morvane::services
