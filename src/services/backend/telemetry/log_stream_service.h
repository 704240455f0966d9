#pragma once
// Sends the log to the server while that asks for it: every 5 seconds, for a quarter of an hour at most.
#include "services/backend/socket/socket_service.h"
#include "services/backend/telemetry/log_collector.h"

namespace morvane::services {

class LogStreamService {
 public:
  LogStreamService(SocketService& socket, EngineLogCollector& logs, const Clock& clock);

  void Initialize();
  bool IsStreaming() const { return startedAt_.has_value(); }
  void Step();  // once a frame

 private:
  SocketService& socket_;
  EngineLogCollector& logs_;
  const Clock& clock_;
  std::string recipientToken_;
  std::optional<double> startedAt_;
  double nextRoundAt_ = 0;
  size_t leftInRound_ = 0;
  Connection start_, stop_;
};

}  // namespace morvane::services
