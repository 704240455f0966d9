#include "services/backend/socket/socket_service.h"

#include "foundation/base/log.h"
#include "services/backend/socket/address.h"

namespace morvane::services {

using std::to_string;

static const Logger kLog("WSS");
static constexpr int32_t kUnauthorized = 401, kBusy = 504;
static constexpr int32_t kMostRetries = 5;
static constexpr size_t kMostPending = 2000;  // beyond it, what is fire-and-forget is forgotten at once

// In seconds.
static constexpr double kTokenDelay = 5;
static constexpr double kRecoveryDelay = 5;
static constexpr double kConnectTimeout = 30;
static constexpr double kSilenceBeforePing = 60, kPingTimeout = 15;
static constexpr double kRetryBudget = 260;  // six time-outs and the waits between them

static int32_t DelayAfter(int32_t failures) { return 5 * std::min(failures, 6); }

SocketService::SocketService(Network& network, const Clock& clock)
    : network_(network), clock_(clock), inbox_(network.HowToReadLongMessages()) {}

void SocketService::SetSocketURL(std::string url) {
  if (url == url_) return;
  Disconnect();
  url_ = std::move(url);
  isUrlSafe_ = Address::Parse(url_).has_value();
  if (HasSocketURL() && !isUrlSafe_)
    kLog.Error("The server's address is refused: only this machine may use ws://, all others wss://.");
}

void SocketService::Step() {
  if (client_ && inbox_.Read(*client_, [this](SocketDatagram datagram) { Receive(std::move(datagram)); })) {
    lastHeardAt_ = Now();
  }
  CheckTimeouts();
  CheckConnection();
  SendWhatIsDue();
}

// ---- requests

RequestHandle SocketService::Ask(Request request, ReplyCallback callback) {
  RequestHandle handle;
  handle.callback_ = std::make_shared<ReplyCallback>(std::move(callback));
  request.handle = handle.callback_;
  Queue(std::move(request));
  return handle;
}

void SocketService::Tell(Request request, ReplyCallback callback) {
  if (pending_.size() >= kMostPending) return;
  request.isFireAndForget = true;
  request.isRetried = false;
  request.callback = std::move(callback);
  Queue(std::move(request));
}

void SocketService::Queue(Request request) {
  const int32_t id = request.datagram.datagramId = nextId_++;
  Request& queued = pending_[id] = std::move(request);
  if (!HasSocketURL()) return;
  Prepare(queued);
  Send(queued);
}

// Gives it the token and its time, or lets it wait for the token.
void SocketService::Prepare(Request& request) {
  const std::string kind = request.datagram.KindName();
  if (request.waitsForToken) {
    if (!tokens_ || !tokens_->HasAuthToken()) {
      kLog.Debug((tokens_ ? "No AuthToken present for authenticated datagram." : "No AuthToken Provider configured.") +
                 (" Delaying by 5 seconds. Datagram: " + kind));
      request.dueAt = Now() + kTokenDelay;
      return;
    }
    request.datagram.authToken = tokens_->AuthToken();
    request.waitsForToken = false;
    request.carriesOwnToken = true;
  }
  const auto errors = errorCounters_.find(kind);
  const int32_t delay = errors == errorCounters_.end() ? 0 : DelayAfter(errors->second);
  if (delay > 0)
    kLog.Info("Delaying Message " + kind + " by " + to_string(delay) + " sec because of previous errors...");
  Schedule(request, delay);
}

// Its time runs from then on, also while there is no connection to send it over.
void SocketService::Schedule(Request& request, double delay) {
  request.dueAt = Now() + delay;
  request.giveUpAt = request.dueAt + (request.isRetried ? kRetryBudget : request.timeout);
}

void SocketService::SendWhatIsDue() {
  if (!HasSocketURL()) return;
  for (auto& [id, request] : pending_) {
    if (request.waitsForToken && request.dueAt <= Now()) Prepare(request);
    Send(request);
  }
}

// If it is due, and the connection stands.
void SocketService::Send(Request& request) {
  if (request.waitsForToken || request.sentAt || request.dueAt > Now() || request.IsCancelled()) return;
  if (!client_) Connect();
  if (!IsConnected() || !request.refusal.empty()) return;

  const SocketDatagram& datagram = request.datagram;
  std::string text = WriteDatagram(datagram).value_or("");
  const std::string what = " datagram id: " + to_string(datagram.datagramId) + " Length: " + to_string(text.size()) +
                           " bytes. (" + datagram.KindName() + ")";
  if (text.empty() || text.size() > kLongestDatagram) {
    kLog.Error("Cannot send" + what);
    request.refusal = text.empty() ? "Cannot be written." : kTooLong;
    return;
  }
  kLog.Info(request.retryCount == 0 ? "Sending" + what
                                    : "Resending" + what + " Retry:" + to_string(request.retryCount));
  mask_.LearnFrom(text);
  request.sentAt = Now();
  client_->Send(std::move(text));
}

// Answers a description of it for the log.
std::string SocketService::Retry(Request& request) {
  const int32_t delay = DelayAfter(++request.retryCount);
  request.sentAt.reset();
  request.dueAt = Now() + delay;
  return to_string(request.datagram.datagramId) + " (" + request.datagram.KindName() + ") Waiting " + to_string(delay) +
         " sec...";
}

void SocketService::CheckTimeouts() {
  std::erase_if(pending_, [](const auto& entry) { return entry.second.IsCancelled(); });
  std::vector<std::pair<int32_t, std::string>> failed;
  for (auto& [id, request] : pending_) {
    const bool isOverdue = request.sentAt && Now() - *request.sentAt > request.timeout;
    const bool isLastTry = !request.isRetried || request.retryCount >= kMostRetries;
    if (!HasSocketURL()) {
      failed.emplace_back(id, "There is no server.");
    } else if (!request.refusal.empty()) {
      failed.emplace_back(id, request.refusal);
    } else if ((isOverdue && isLastTry) || (!request.waitsForToken && Now() > request.giveUpAt)) {
      failed.emplace_back(id, "Timed out.");
    } else if (isOverdue) {
      kLog.Info("Received Timeout for datgram id: " + Retry(request));
    }
  }
  for (auto& [id, why] : failed) {
    if (pending_.at(id).isFireAndForget) {
      pending_.erase(id);
    } else {
      Answer(id, SocketDatagram::Error(std::move(why)));
    }
  }
}

void SocketService::Answer(int32_t id, const SocketDatagram& reply) {
  Request request = std::move(pending_.extract(id).mapped());
  if (const auto held = request.handle ? request.handle->lock() : nullptr) request.callback = std::exchange(*held, {});
  try {
    if (request.callback) request.callback(reply);
  } catch (const std::exception& e) {
    kLog.Error("Catched exception in callback for datagram: " + request.datagram.KindName() + ": " + ForLog(e.what()));
  }
}

// ---- what comes in. Its text never reaches the log: it may hold a password

void SocketService::Receive(SocketDatagram datagram) {
  const int32_t id = datagram.datagramId;
  datagram.errorText = ForLog(datagram.errorText);
  kLog.Debug("Received datagram-id: " + to_string(id));
  if (id == -1 && datagram.type.empty()) return kLog.Error("Got unexpected datagram: it has no id and no type");
  if (!datagram.IsOfKnownKind()) {
    datagram.type = ForLog(datagram.type);
    datagram.subType = ForLog(datagram.subType);
    kLog.Warn("Couldn't find datagram type for " + datagram.KindName() + ". Using SocketDatagram.");
  }

  const auto request = pending_.find(id);
  const bool isAwaited = request != pending_.end() && !request->second.waitsForToken;
  const bool isAboutOwnToken = isAwaited ? request->second.carriesOwnToken : id == -1;
  if (datagram.IsError() && datagram.errorCode == kUnauthorized && isAboutOwnToken && tokens_) {
    tokens_->NotifyExpiredToken();
  }
  if (isAwaited) HandleReply(request->second, datagram);
  received_.CallEach([&](const auto& subscriber) {
    try {
      subscriber(datagram);
    } catch (const std::exception& e) {
      kLog.Error("Catched exception in callback for datagram: " + datagram.KindName() + ": " + ForLog(e.what()));
    }
  });
}

void SocketService::HandleReply(Request& request, const SocketDatagram& reply) {
  if (reply.IsError() && reply.errorCode == kBusy) {
    kLog.Warn("Received Code 504 for datagram id: " + Retry(request));
    return Schedule(request, request.dueAt - Now());  // the server is there, so its time begins anew
  }
  if (reply.IsError()) {
    ++errorCounters_[request.datagram.KindName()];
  } else {
    errorCounters_.erase(request.datagram.KindName());
  }
  Answer(reply.datagramId, reply);
}

// ---- the connection

void SocketService::Connect() {
  if (!isUrlSafe_) return;
  client_ = network_.Connect(url_);
  lastHeardAt_ = Now();
}

// What was sent over it will be sent again.
void SocketService::Disconnect() {
  client_.reset();
  wasOpened_ = false;
  recoveryAt_.reset();
  ping_.CancelRequest();
  inbox_.DropChunks();
  for (auto& [id, request] : pending_) request.sentAt.reset();
}

void SocketService::CheckConnection() {
  if (!client_) return;
  if (recoveryAt_) {
    if (Now() < *recoveryAt_) return;
    kLog.Warn("Recovering Connection...");
    Disconnect();
    return Connect();
  }
  if (const std::optional<std::string> failure = client_->Failure()) return Fail(*failure);

  if (wasOpened_) return CheckHealth();
  if (client_->IsOpen()) {
    wasOpened_ = true;
    lastHeardAt_ = Now();
    SendWhatIsDue();
    NewConnection();
  } else if (Now() - lastHeardAt_ > kConnectTimeout) {
    Fail("Catched exception on connecting: no answer");
  }
}

void SocketService::CheckHealth() {
  if (Now() - lastHeardAt_ <= kSilenceBeforePing || ping_.IsRunning()) return;
  kLog.Info("Sending ping to check connection health...");
  Request ping = Make(Ping{});
  ping.isRetried = false;
  ping.timeout = kPingTimeout;
  ping_ = Ask(std::move(ping), [this](const SocketDatagram& reply) {
    if (!reply.As<Pong>()) ScheduleRecovery(" because of overdue pong response");
  });
}

void SocketService::Fail(const std::string& failure) {
  kLog.Error("Catched 1 Exception in websocket thread!");
  kLog.Error("### Exception 0 ###\n" + ForLog(failure));
  kLog.Error("### End of exceptions ###");
  ScheduleRecovery("");
}

void SocketService::ScheduleRecovery(std::string_view why) {
  if (recoveryAt_) return;
  kLog.Warn("Forcing Connection recovery in 5 sec" + std::string(why) + "...");
  recoveryAt_ = Now() + kRecoveryDelay;
}

}  // namespace morvane::services
