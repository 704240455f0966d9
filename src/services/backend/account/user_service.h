#pragma once
// The player as a user of the server: registers, logs in, and renews the token before it runs out. Both are tried until
// they succeed.
#include "foundation/ports.h"
#include "services/backend/socket/socket_service.h"

namespace morvane::services {

// What the player and the support see of a user id: "QRST-UVWX" for one that ends in "qrstuvwx", "N/A" for none.
std::string HandleOf(std::string_view userId);

class UserService final : public AuthTokenProvider {
 public:
  UserService(SocketService& socket, const Clock& clock, std::string platform);

  void SetCredentials(std::string userId, std::string password);
  void ClearCredentials() { SetCredentials({}, {}); }
  bool HasCredentials() const { return !userId_.empty() && !password_.empty(); }
  bool HasHandle() const { return !userId_.empty(); }
  std::string UserId() const { return HasHandle() ? userId_ : "N/A"; }
  std::string UserHandle() const { return HandleOf(userId_); }
  // As they come from the server. False when they are of no use.
  bool TakeNewCredentials(const std::string& userId, const std::string& password);
  // Forgets the user, and ignores the replies that are still on their way.
  void Reset();

  void Register(const std::string& thirdPartyId = {});
  Signal<const std::string& /*userId*/, const std::string& /*password*/> NewCredentialsReceived;
  void Login();
  Signal<> AuthTokenUpdated;
  // Fetches any user's token: the `authToken` of the reply, when that is a `TokenUpdate`. The player's own one stays.
  RequestHandle LoginAs(const std::string& userId, const std::string& password, ReplyCallback callback);

  bool HasAuthToken() override;
  const std::string& AuthToken() override;
  void NotifyExpiredToken() override;

  bool GetsPushes() const { return socket_.IsConnected() && !connectionRegistration_.IsRunning(); }
  void SyncUserProperties(const UserProperties& properties);

  void Step();  // once a frame

 private:
  bool IsLoggingIn() const { return login_.IsRunning() || nextAttempt_; }
  bool TakeToken(const std::string& token);
  void RegisterConnection();
  void TryAgain(const SocketDatagram& reply, std::function<void()> attempt);

  SocketService& socket_;
  const Clock& clock_;
  const std::string platform_;
  std::string userId_, password_;

  std::string authToken_;  // empty: none
  double tokenReceivedAt_ = 0;
  DateTime tokenExpires_;

  RequestHandle registration_, login_, connectionRegistration_, propertiesUpdate_;
  std::function<void()> nextAttempt_;
  double nextAttemptAt_ = 0;
  UserProperties unconfirmedProperties_;
  Connection newConnection_;
};

}  // namespace morvane::services
