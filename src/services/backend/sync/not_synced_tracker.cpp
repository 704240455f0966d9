#include "services/backend/sync/not_synced_tracker.h"

#include "foundation/ports.h"
#include "foundation/storage/record_file.h"

namespace morvane::services {

static const std::string kFile = "cloudServiceNotSyncedTracker.dat";
static constexpr uint64_t kFarAhead = 100;  // transactions

void GameDbNotSyncedTracker::Initialize() {
  if (!std::exchange(isInitialized_, true) && !LoadRecord(files_, kFile, *this)) lastEvent_ = clock_.UtcNow();
  Check();
}

void GameDbNotSyncedTracker::Check() {
  if (!isInitialized_ || db_.IsLocal() || (clock_.UtcNow() - lastEvent_).TotalMinutes() < 60) return;
  if (db_.LatestLiveTransaction() < db_.LatestAckTransaction() + kFarAhead) return;
  TrackEvent("clientStats/gameDbNotSynced/100");
  lastEvent_ = clock_.UtcNow();
  SaveRecord(files_, kFile, *this);
}

void GameDbNotSyncedTracker::Serialize(Archive& ar) {
  ar.Version(1, "GameDbNotSyncedTracker");
  ar("lastNotSyncedTrackingEvent", lastEvent_);
}

}  // namespace morvane::services
