#pragma once
// All traffic with the server. It pairs replies with their requests, repeats what is not answered, and builds a broken
// connection anew. Callers never hear of the connection: they get a reply, or after four minutes the error "Timed out."
//
//   listing_ = socket.QueueDatagram(ListMessages{}, [this](const SocketDatagram& reply) { ... });
//   pushes_ = socket.AddDatagramCallback<NewMessage>([this](const NewMessage& push) { ... });
//
// Callbacks come from `Step` only, and may queue, cancel and subscribe.
#include <map>

#include "foundation/base/signal.h"
#include "foundation/time/clock.h"
#include "services/backend/socket/datagrams.h"
#include "services/backend/socket/inbox.h"
#include "services/backend/socket/secret_mask.h"
#include "services/backend/socket/transport.h"

namespace morvane::services {

inline constexpr std::string_view kTooLong = "Too long to be sent.";  // the error for more than `kLongestDatagram`

using ReplyCallback = std::function<void(const SocketDatagram& reply)>;

// Cancels its request when it is destroyed or replaced: that is not sent again, and its callback never comes.
class [[nodiscard]] RequestHandle {
 public:
  RequestHandle() = default;
  RequestHandle(RequestHandle&&) = default;
  RequestHandle& operator=(RequestHandle&&) = default;

  // Until its callback is called, and while an included request runs.
  bool IsRunning() const { return (callback_ && *callback_) || (next_ && next_->IsRunning()); }
  void CancelRequest() { *this = {}; }
  // For a callback that goes on with a second request: that one is cancelled with this one.
  void Include(std::unique_ptr<RequestHandle> next) { next_ = std::move(next); }

 private:
  friend class SocketService;
  std::shared_ptr<ReplyCallback> callback_;
  std::unique_ptr<RequestHandle> next_;
};

class AuthTokenProvider {
 public:
  virtual ~AuthTokenProvider() = default;
  virtual bool HasAuthToken() = 0;
  virtual const std::string& AuthToken() = 0;
  virtual void NotifyExpiredToken() = 0;
};

class SocketService {
 public:
  SocketService(Network& network, const Clock& clock);

  // Nothing connects before the first datagram is queued. Without an address, each request fails in the next frame.
  void SetSocketURL(std::string url);
  bool HasSocketURL() const { return !url_.empty(); }
  void SetAuthTokenProvider(AuthTokenProvider* provider) { tokens_ = provider; }

  // An authenticated kind waits for the user's token, unless it is given that of another user.
  template <class T>
  RequestHandle QueueDatagram(T fields, ReplyCallback callback, std::string authToken = {}) {
    return Ask(Make(std::move(fields), std::move(authToken)), std::move(callback));
  }
  // A request whose reply nobody waits for.
  template <class T>
  void QueueDatagram(T fields) {
    Queue(Make(std::move(fields)));
  }
  // Lost when it cannot be sent within 30 seconds. The callback hears only of a refusal, and cannot be taken back.
  template <class T>
  void QueueFireAndForgetDatagram(T fields, ReplyCallback callback = {}) {
    Tell(Make(std::move(fields)), std::move(callback));
  }

  // Hears every datagram of the kind, also one that answers a request.
  template <class T>
  [[nodiscard]] Connection AddDatagramCallback(std::function<void(const T&)> callback) {
    return received_.Connect([callback = std::move(callback)](const SocketDatagram& datagram) {
      if (const T* fields = datagram.As<T>()) callback(*fields);
    });
  }

  bool IsConnected() const { return wasOpened_ && !recoveryAt_; }
  Signal<> NewConnection;

  // What the server wrote, fit for the log: short, and without the secrets that it was told. The error texts of
  // replies are in this form already.
  std::string ForLog(std::string_view text) const { return mask_.Apply(text); }
  std::launch HowToReadLongMessages() const { return network_.HowToReadLongMessages(); }
  size_t PendingCount() const { return pending_.size(); }

  void Step();  // once a frame

 private:
  struct Request {
    SocketDatagram datagram;
    bool waitsForToken = false;
    bool carriesOwnToken = false;
    bool isFireAndForget = false;
    bool isRetried = true;
    double timeout = 30;
    std::optional<std::weak_ptr<ReplyCallback>> handle;
    ReplyCallback callback;  // of one without a handle

    int32_t retryCount = 0;
    double dueAt = 0;              // not sent before
    std::optional<double> sentAt;  // over this connection
    double giveUpAt = 0;
    std::string refusal;  // why it cannot be sent at all

    bool IsCancelled() const { return handle && handle->expired(); }
  };

  template <class T>
  static Request Make(T fields, std::string authToken = {}) {
    Request request = {SocketDatagram::Of(std::move(fields)), T::kKind.isAuthenticated && authToken.empty()};
    request.datagram.authToken = std::move(authToken);
    return request;
  }
  RequestHandle Ask(Request request, ReplyCallback callback);
  void Tell(Request request, ReplyCallback callback);
  void Queue(Request request);
  void Prepare(Request& request);
  void Schedule(Request& request, double delay);
  void SendWhatIsDue();
  void Send(Request& request);
  std::string Retry(Request& request);
  void CheckTimeouts();
  void Answer(int32_t id, const SocketDatagram& reply);

  void Receive(SocketDatagram datagram);
  void HandleReply(Request& request, const SocketDatagram& reply);

  void Connect();
  void Disconnect();
  void CheckConnection();
  void CheckHealth();
  void Fail(const std::string& failure);
  void ScheduleRecovery(std::string_view why);

  double Now() const { return clock_.SteadySeconds(); }

  Network& network_;
  const Clock& clock_;
  std::string url_;
  bool isUrlSafe_ = false;
  AuthTokenProvider* tokens_ = nullptr;

  std::map<int32_t, Request> pending_;  // by id, which is the order in which they are sent
  int32_t nextId_ = 0;
  std::map<std::string, int32_t> errorCounters_;  // by the kind of the request
  Signal<const SocketDatagram&> received_;
  SecretMask mask_;

  std::unique_ptr<Transport> client_;
  Inbox inbox_;
  bool wasOpened_ = false;
  double lastHeardAt_ = 0;
  std::optional<double> recoveryAt_;
  RequestHandle ping_;
};

}  // namespace morvane::services
