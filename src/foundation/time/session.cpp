#include "foundation/time/session.h"

#include "foundation/ports.h"
#include "foundation/storage/record_file.h"

namespace morvane::foundation {

constexpr char kFile[] = "lastSession.dat";

SessionTrackingUtil::SessionTrackingUtil(Files& files, const Clock& clock) : files_(files), clock_(clock) {
  if (!LoadRecord(files, kFile, *this)) sessionEnd_ = clock.UtcNow();
}

void SessionTrackingUtil::OnSessionStart() {
  if (!active_ && clock_.UtcNow() - sessionEnd_ >= TimeSpan::FromMinutes(4)) TrackEvent("sessionStart");
  active_ = true;
}

void SessionTrackingUtil::OnSessionEnd(TimeSpan ago) {
  if (active_) {
    sessionEnd_ = clock_.UtcNow() - ago;
    SaveRecord(files_, kFile, *this);
  }
  active_ = false;
}

void SessionTrackingUtil::Serialize(Archive& ar) {
  ar.Version(1, "SessionTrackingUtil");
  ar("sessionEndDateTime", sessionEnd_);
}

}  // namespace morvane::foundation
