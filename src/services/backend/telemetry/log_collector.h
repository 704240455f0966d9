#pragma once
// Keeps the last 2,000 lines of the log, for the log stream and the developers' log viewer. Any thread may log.
#include "foundation/base/log.h"
#include "foundation/time/clock.h"
#include "services/backend/socket/datagrams.h"

namespace morvane::services {

class EngineLogCollector {
 public:
  explicit EngineLogCollector(const Clock& clock);
  ~EngineLogCollector();

  void Initialize();  // from now on it hears every line, which still goes where it went before

  size_t Count() const;
  std::vector<LogEntry> Entries() const;  // a copy, the oldest first
  // Takes out the oldest entry, and more of them while their JSON fits into `maxSize` bytes.
  std::vector<LogEntry> GetLogs(size_t maxSize, size_t maxCount = SIZE_MAX);

 private:
  struct Ring;
  struct Sink;
  std::shared_ptr<Ring> ring_;
  bool isListening_ = false;
};

}  // namespace morvane::services
