#pragma once
// What the start does with the files that it finds. It never ends below the best whole copy, and leaves alone what it
// cannot read or understand.
#include "gamestate/database/database_copy.h"
#include "gamestate/database/log_scan.h"

namespace morvane::gamestate {

// What the player has to be told after the start.
enum class StartNotice {
  None,
  Damaged,  // progress is missing, or may be. When `Live().user` has credentials, the server may still hold it
  // With these the database does not get ready, and the files stay as they are.
  NewerVersion,  // a newer game wrote them
  DiskFails,     // they cannot be read or written now
};

struct FoundFiles {
  struct Copy {
    DatabaseCopy::Loaded state = DatabaseCopy::Loaded::NoFiles;
    uint64_t version = 0;
  };
  Copy live, ack;
  FoundLog log;
};

struct StartPlan {
  StartNotice notice = StartNotice::None;
  bool isNewGame = false;         // none was begun, or only half
  bool forgetsPlayer = false;     // neither copy tells whose game it was
  bool liveFromAck = false;       // LIVE begins as a copy of ACK
  std::optional<size_t> stretch;  // of the log: it is kept, and replayed onto LIVE
  uint64_t version = 0;           // where LIVE then stands
  bool ackFromLive = false;       // the log does not lead from ACK to there, so ACK becomes a copy of LIVE

  bool Stops() const { return notice == StartNotice::NewerVersion || notice == StartNotice::DiskFails; }
};

StartPlan PlanStart(const FoundFiles& found);

}  // namespace morvane::gamestate
