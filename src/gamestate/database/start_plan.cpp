#include "gamestate/database/start_plan.h"

#include <algorithm>

namespace morvane::gamestate {

using Loaded = DatabaseCopy::Loaded;

static bool Reaches(const FoundLog::Stretch& stretch, uint64_t version) {
  return stretch.first <= version && version <= stretch.end;
}

// The stretch that takes a copy of this version furthest.
static std::optional<size_t> FindStretch(const FoundLog& log, uint64_t version) {
  std::optional<size_t> best;
  for (size_t i = 0; i < log.stretches.size(); ++i) {
    if (Reaches(log.stretches[i], version) && (!best || log.stretches[i].end > log.stretches[*best].end)) best = i;
  }
  return best;
}

StartPlan PlanStart(const FoundFiles& found) {
  const auto& [live, ack, log] = found;
  const auto either = [&found](Loaded state) { return found.live.state == state || found.ack.state == state; };
  if (either(Loaded::Newer) || log.state == FoundLog::State::Newer) return {StartNotice::NewerVersion};
  if (either(Loaded::Unreadable) || log.state == FoundLog::State::Unreadable) return {StartNotice::DiskFails};
  // A new game begins when LIVE has been saved for the first time. Until then there is only its first transaction.
  if (live.state != Loaded::Yes && ack.state == Loaded::NoFiles && log.End() == 1 &&
      log.state == FoundLog::State::Whole) {
    return {.isNewGame = true};
  }

  // LIVE follows the log where that goes on from it. Otherwise it begins as a copy of ACK. So does a lost LIVE while
  // there is an ACK, even with a whole log: the starting cash is not in the log.
  const uint64_t best = std::max(live.version, ack.version);
  StartPlan plan = {.stretch = FindStretch(log, best)};
  const FoundLog::Stretch kept = plan.stretch ? log.stretches[*plan.stretch] : FoundLog::Stretch{best, best};
  plan.version = kept.end;
  plan.liveFromAck = !Reaches(kept, live.version) || (live.state != Loaded::Yes && ack.state == Loaded::Yes);
  plan.ackFromLive = !Reaches(kept, ack.version);

  const bool losesEntries = log.End() > plan.version || log.state == FoundLog::State::Broken;
  // The log reaches back to ACK, and LIVE has files since the first transaction. When a copy is gone, only a whole log
  // that goes on from the other shows that the lost one was no further. A log without entries may be torn: its very
  // first one was never finished. Had there been others, `v1_LOGGED` would tell of the loss.
  const bool lacksBoth = live.state == Loaded::Damaged && ack.state == Loaded::Damaged;
  const bool lacksOne = either(Loaded::Damaged) || (live.state == Loaded::NoFiles && log.End() > 0);
  const bool losesTrack = plan.stretch ? lacksBoth || (lacksOne && log.isTorn)
                                       : lacksOne || (log.isTorn && log.End() > 0) || ack.version < live.version;
  if (losesEntries || losesTrack) plan.notice = StartNotice::Damaged;
  const bool hasCopy = either(Loaded::Yes), wasPlayed = either(Loaded::Damaged) || log.End() > 0;
  // An account is stored with ACK. Without its files there was none, when the log holds the game from its beginning.
  const bool neverHadAccount = ack.state == Loaded::NoFiles && plan.version > 0;
  plan.forgetsPlayer = !hasCopy && wasPlayed && !neverHadAccount;
  return plan;
}

}  // namespace morvane::gamestate
