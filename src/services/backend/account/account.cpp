#include "services/backend/account/account.h"

#include "foundation/base/log.h"

namespace morvane::services {

static const Logger kLog("Account");
static constexpr double kAskAgainSeconds = 30;

Account::Account(UserService& user, TransactionDBManager& db, SecretStore& secrets, const Clock& clock)
    : user_(user), db_(db), secrets_(secrets), clock_(clock) {
  newCredentials_ = user.NewCredentialsReceived.Connect([this](const std::string& userId, const std::string& password) {
    if (state_ != State::Registering && state_ != State::Opening) return;
    state_ = State::Storing;
    askAgainAt_.reset();
    received_ = {userId, password};
    db_.PrepareUserCredentials(userId, password);
  });
}

void Account::SignIn() {
  SignOut();
  state_ = State::Opening;
  Step();
}

void Account::SignOut() {
  user_.Reset();
  state_ = State::SignedOut;
  received_ = {};
  askAgainAt_.reset();
}

void Account::TakePassword(const std::string& userId, const std::string& password) {
  if (state_ == State::Opening && userId == UserId()) user_.TakeNewCredentials(userId, password);
}

void Account::Step() {
  if (state_ != State::Opening && state_ != State::Storing) return;
  if (askAgainAt_) {
    if (clock_.SteadySeconds() < *askAgainAt_) return;
    askAgainAt_.reset();
    secrets_.Reopen();
    if (state_ == State::Storing) db_.PrepareUserCredentials(*received_.userId, received_.password);
  }
  if (secrets_.IsBusy() || !db_.IsReady()) return;
  state_ == State::Opening ? Open() : Store();
}

void Account::Open() {
  db_.FindAccount();  // the keyring may have opened since the database did
  const UserData& stored = db_.Live().user;
  if (stored.HasCredentials()) {
    state_ = State::Stored;
    user_.SetCredentials(*stored.userId, stored.password);
    user_.Login();
  } else if (!secrets_.IsOpen()) {
    AskAgainLater("The keyring is locked or missing, so the game is played without the server until it opens.");
  } else if (!stored.userId.value_or("").empty() || db_.LatestAckTransaction() > 0) {
    // A new user would be refused with this game's history, and the restore after that would wipe it out.
    AskAgainLater("The keyring does not hold this game's password, so it is played without the server.");
  } else {
    state_ = State::Registering;
    user_.Register();
  }
}

void Account::Store() {
  if (!secrets_.IsOpen() || !db_.StoreUserCredentials(*received_.userId, received_.password)) {
    return AskAgainLater("The new account cannot be stored, so no progress is sent to the server for now.");
  }
  state_ = State::Stored;
  received_ = {};
  Registered();
}

void Account::AskAgainLater(std::string_view why) {
  if (!std::exchange(hasComplained_, true)) kLog.Error(why);
  askAgainAt_ = clock_.SteadySeconds() + kAskAgainSeconds;
}

}  // namespace morvane::services
