#include "services/backend/account/user_service.h"

#include "foundation/base/log.h"
#include "services/backend/account/token.h"

namespace morvane::services {

static const Logger kLog("UserService");
static constexpr double kFreshTokenSeconds = 10 * 60;  // expiry is ignored this long: this device's clock may be wrong
static constexpr double kRenewalMinutes = 15, kExpiryMinutes = 1;
static constexpr double kDelayAfterNonsense = 5;
static constexpr size_t kLongestCredential = 8000;

std::string HandleOf(std::string_view userId) {
  if (userId.empty()) return "N/A";
  std::string handle(userId.substr(userId.size() - std::min<size_t>(userId.size(), 8)));
  for (char& c : handle) c = c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
  if (handle.size() > 4) handle.insert(handle.size() - 4, "-");
  return handle;
}

static bool IsUsable(const std::string& credential) {
  return !credential.empty() && credential.size() <= kLongestCredential && credential.find('\0') == credential.npos;
}

UserService::UserService(SocketService& socket, const Clock& clock, std::string platform)
    : socket_(socket), clock_(clock), platform_(std::move(platform)) {
  socket.SetAuthTokenProvider(this);
  newConnection_ = socket.NewConnection.Connect([this] {
    kLog.Info("Detected new Connection. Registering connection for streams.");
    RegisterConnection();
  });
}

void UserService::SetCredentials(std::string userId, std::string password) {
  userId_ = std::move(userId);
  password_ = std::move(password);
}

void UserService::Reset() {
  ClearCredentials();
  authToken_.clear();
  registration_.CancelRequest();
  login_.CancelRequest();
  nextAttempt_ = nullptr;
  if (socket_.IsConnected()) RegisterConnection();  // the next user is to get what the server pushes
}

void UserService::RegisterConnection() {
  connectionRegistration_ = socket_.QueueDatagram(services::RegisterConnection{}, [this](const SocketDatagram& reply) {
    if (reply.IsError() && socket_.IsConnected()) RegisterConnection();
  });
}

void UserService::Step() {
  if (nextAttempt_ && clock_.SteadySeconds() >= nextAttemptAt_) std::exchange(nextAttempt_, nullptr)();
}

// The socket spaces the attempts after an error, but not after a reply that is of no use.
void UserService::TryAgain(const SocketDatagram& reply, std::function<void()> attempt) {
  if (reply.IsError() && reply.errorText != kTooLong && socket_.HasSocketURL()) return attempt();
  nextAttempt_ = std::move(attempt);
  nextAttemptAt_ = clock_.SteadySeconds() + kDelayAfterNonsense;
}

// ---- registering and logging in

void UserService::Register(const std::string& thirdPartyId) {
  if (registration_.IsRunning() || nextAttempt_) return;
  kLog.Info("Registering new User on Server.");
  registration_ = socket_.QueueDatagram(RegisterUser{thirdPartyId}, [this, thirdPartyId](const SocketDatagram& reply) {
    const RegisterResult* result = reply.As<RegisterResult>();
    if (!result || !TakeNewCredentials(result->userId, result->password)) {
      TryAgain(reply, [this, thirdPartyId] { Register(thirdPartyId); });
    }
  });
}

bool UserService::TakeNewCredentials(const std::string& userId, const std::string& password) {
  if (!IsUsable(userId) || !IsUsable(password)) return false;
  SetCredentials(userId, password);
  NewCredentialsReceived(userId, password);
  Login();
  return true;
}

void UserService::Login() {
  if (IsLoggingIn()) return;
  kLog.Info("Loging in with UserId: " + socket_.ForLog(userId_));
  if (userId_.empty()) return kLog.Warn("No Credentials found!");
  login_ = LoginAs(userId_, password_, [this](const SocketDatagram& reply) {
    if (!reply.As<TokenUpdate>() || !TakeToken(reply.authToken)) TryAgain(reply, [this] { Login(); });
  });
}

RequestHandle UserService::LoginAs(const std::string& userId, const std::string& password, ReplyCallback callback) {
  return socket_.QueueDatagram(LoginPassword{userId, password, platform_}, std::move(callback));
}

// ---- the token

bool UserService::TakeToken(const std::string& token) {
  const std::optional<TokenPayload> payload = IsUsable(token) ? TokenPayload::Of(token) : std::nullopt;
  if (!payload) {
    kLog.Error("The server's token cannot be read.");
    return false;
  }
  authToken_ = token;
  tokenReceivedAt_ = clock_.SteadySeconds();
  tokenExpires_ = FromUnixtime(payload->exp);
  AuthTokenUpdated();
  return true;
}

bool UserService::HasAuthToken() {
  if (authToken_.empty()) return false;
  if (clock_.SteadySeconds() - tokenReceivedAt_ <= kFreshTokenSeconds) return true;
  const double minutesLeft = (tokenExpires_ - clock_.UtcNow()).TotalMinutes();
  if (minutesLeft < kExpiryMinutes) authToken_.clear();
  if (minutesLeft < kRenewalMinutes) Login();
  return !authToken_.empty();
}

const std::string& UserService::AuthToken() {
  if (!HasAuthToken()) Login();
  return authToken_;
}

void UserService::NotifyExpiredToken() {
  if (IsLoggingIn()) return;
  authToken_.clear();
  Login();
}

// One update waits at a time, with all that the server has not confirmed: it may be away for hours.
void UserService::SyncUserProperties(const UserProperties& properties) {
  for (const auto& [key, value] : properties) unconfirmedProperties_[key] = value;
  SetProperties update;
  for (const auto& [key, value] : unconfirmedProperties_) update.properties.push_back({key, value});
  propertiesUpdate_ = socket_.QueueDatagram(std::move(update), [this](const SocketDatagram& reply) {
    if (reply.As<SetPropertiesResult>()) {
      unconfirmedProperties_.clear();
      kLog.Info("Successfully updated User Properties.");
    } else if (socket_.HasSocketURL()) {
      kLog.Warn("Couldn't set User Properties. Code: " + std::to_string(reply.errorCode) + " " + reply.errorText);
    }
  });
}

}  // namespace morvane::services
