#pragma once
// When the player comes and goes: which return counts as a new session, and when offline income must wait.
#include <optional>

#include "foundation/storage/archive.h"
#include "foundation/storage/files.h"
#include "foundation/time/clock.h"

namespace morvane::foundation {

// Reports "sessionStart" after an absence of at least 4 minutes, also when the game was closed in between.
class SessionTrackingUtil {
 public:
  SessionTrackingUtil(Files& files, const Clock& clock);  // remembers the last session
  void OnSessionStart();
  void OnSessionEnd(TimeSpan ago = {});
  void Serialize(Archive& ar);

 private:
  Files& files_;
  const Clock& clock_;
  DateTime sessionEnd_;
  bool active_ = false;
};

// A player who left the game for a purchase or an advertisement gets no offline income for that time. The block ends by
// itself after 10 minutes.
class IdleRewardManager : public One<IdleRewardManager> {
 public:
  explicit IdleRewardManager(const Clock& clock) : clock_(clock) {}
  void BlockIdleReward() { blockedUntil_ = clock_.SteadySeconds() + 600; }
  // Only after a second: the player's return must still find the block.
  void UnblockIdleReward() {
    if (IsIdleRewardBlocked()) blockedUntil_ = clock_.SteadySeconds() + 1;
  }
  bool IsIdleRewardBlocked() const { return blockedUntil_ && clock_.SteadySeconds() <= *blockedUntil_; }

 private:
  const Clock& clock_;
  std::optional<double> blockedUntil_;
};

}  // namespace morvane::foundation
