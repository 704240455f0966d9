#pragma once
// Ties the saved game to its user on the server: logs in with what is stored, or registers a new game and stores what
// comes back. Only a game that never had a user registers. While the keyring is away it waits, and asks again.
#include "gamestate/database/transaction_db_manager.h"
#include "services/backend/account/user_service.h"

namespace morvane::services {

class Account {
 public:
  Account(UserService& user, TransactionDBManager& db, SecretStore& secrets, const Clock& clock);

  void SignIn();   // at every boot, when the database is ready
  void SignOut();  // before the database is replaced: a late registration must not be stored in the new one

  // Takes the password that a games service has for a user, if he is this game's own and his password is missing here.
  // With a new keyring nothing else leads back to him.
  void TakePassword(const std::string& userId, const std::string& password);

  // Whether the next start finds this user again. Until then no progress may be sent: it would belong to a lost user.
  bool IsStored() const { return state_ == State::Stored; }
  Signal<> Registered;  // when a new user has been stored
  // Whose game this is, also while the keyring keeps his password to itself. Empty when it has no account.
  std::string UserId() const { return db_.Live().user.userId.value_or(""); }

  void Step();  // once a frame

 private:
  enum class State { SignedOut, Opening, Registering, Storing, Stored };
  void Open();
  void Store();
  void AskAgainLater(std::string_view why);

  UserService& user_;
  TransactionDBManager& db_;
  SecretStore& secrets_;
  const Clock& clock_;
  State state_ = State::SignedOut;
  UserData received_;
  std::optional<double> askAgainAt_;
  bool hasComplained_ = false;
  Connection newCredentials_;
};

}  // namespace morvane::services
