#include "services/backend/telemetry/log_stream_service.h"

namespace morvane::services {

static const Logger kLog("LogStreamService");
static constexpr double kRoundSeconds = 5, kLongestSeconds = 15 * 60;
static constexpr size_t kBytesOfDatagram = 25'000;
static constexpr size_t kLongestToken = 2000;

LogStreamService::LogStreamService(SocketService& socket, EngineLogCollector& logs, const Clock& clock)
    : socket_(socket), logs_(logs), clock_(clock) {
  start_ = socket.AddDatagramCallback<StartLogStream>([this](const StartLogStream& start) {
    if (start.recipientToken.size() > kLongestToken) return;
    recipientToken_ = start.recipientToken;
    startedAt_ = nextRoundAt_ = clock_.SteadySeconds();
  });
  stop_ = socket.AddDatagramCallback<StopLogStream>([this](const StopLogStream&) { startedAt_.reset(); });
}

void LogStreamService::Initialize() { kLog.Info("Listening to startLogStream command..."); }

// A round sends the lines that were there when it began, as sending writes new ones. One datagram goes out in a frame.
void LogStreamService::Step() {
  const double now = clock_.SteadySeconds();
  if (startedAt_ && now - *startedAt_ > kLongestSeconds) startedAt_.reset();
  if (!startedAt_) return;
  if (now >= nextRoundAt_) {
    nextRoundAt_ = now + kRoundSeconds;
    leftInRound_ = logs_.Count();
  }
  std::vector<LogEntry> entries = logs_.GetLogs(kBytesOfDatagram, leftInRound_);
  if (entries.empty()) return;
  leftInRound_ -= entries.size();
  socket_.QueueFireAndForgetDatagram(DeliverLogs{recipientToken_, std::move(entries)},
                                     [this](const SocketDatagram& reply) {
                                       if (reply.IsError()) startedAt_.reset();
                                     });
}

}  // namespace morvane::services
