#pragma once
// Reports a device that is far ahead of the server, at most once an hour.
#include "foundation/time/clock.h"
#include "gamestate/database/transaction_db_manager.h"

namespace morvane::services {

class GameDbNotSyncedTracker {
 public:
  GameDbNotSyncedTracker(const TransactionDBManager& db, Files& files, const Clock& clock)
      : db_(db), files_(files), clock_(clock) {}

  void Initialize();  // at every boot; it checks at once
  void Check();       // whenever the player comes back

  void Serialize(Archive& ar);

 private:
  const TransactionDBManager& db_;
  Files& files_;
  const Clock& clock_;
  bool isInitialized_ = false;
  DateTime lastEvent_;
};

}  // namespace morvane::services
