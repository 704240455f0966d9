#pragma once
// Ties the account of a games service to the player's user on our server. An account that the server does not know is
// given to this user; one that belongs to another user is a conflict, which the player has to settle.
#include <optional>
#include <variant>

#include "gamestate/records/locations.h"
#include "services/platform/games/games_service.h"

namespace morvane::services {

struct IdToken {
  std::string token;
};
struct GameCenterPlayer {
  std::string playerId;
  GameCenterSignature signature;
};
using PlatformIdentity = std::variant<IdToken, GameCenterPlayer>;

// Whose an identity is.
struct LinkedAccount {
  bool isKnownUser = false;
  std::string userId, password;
  int32_t lastLogin = 0;  // unix seconds
};

// What is asked of the server. A question that fails is not answered.
class AccountDirectory {
 public:
  virtual ~AccountDirectory() = default;
  virtual std::string CurrentUserId() const = 0;
  virtual void Recognize(const LinkedAccount& currentUser) = 0;  // his password may have been lost here
  virtual void Lookup(const PlatformIdentity& identity, std::function<void(const LinkedAccount&)> answer) = 0;
  virtual void Assign(const PlatformIdentity& identity) = 0;  // to the current user
  virtual void FetchLocations(const LinkedAccount& of, std::function<void(const Locations&)> answer) = 0;
};

class AccountLink {
 public:
  Signal<> AccountConflictDetected;
  bool HasAccountConflict() const { return hasAccountConflict_; }
  // The other user and how far he has come, while there is a conflict.
  const LinkedAccount& ConflictingAccount() const { return conflictingAccount_; }
  const Locations& ConflictingAccountLocations() const { return conflictingAccountLocations_; }
  void ClearConflict() { hasAccountConflict_ = false; }

  // Two of the ways to settle it.
  virtual void AssignToCurrentUser() = 0;
  virtual bool SignOut() = 0;  // false where only the system can

 protected:
  ~AccountLink() = default;
  void Link(const PlatformIdentity& identity);

  AccountDirectory* accounts_ = nullptr;  // from the start on
  Connection signInStatus_;

 private:
  bool hasAccountConflict_ = false;
  LinkedAccount conflictingAccount_;
  Locations conflictingAccountLocations_;
};

class GamesServiceContext final : public AccountLink {
 public:
  explicit GamesServiceContext(GamesService& service) : service_(service) {}

  // Only a first start asks the player. `done` comes when the attempt has ended, or at once.
  void Initialize(AccountDirectory& accounts, bool firstSignIn, Done done);
  void OnResume();
  void AssignToCurrentUser() override { accounts_->Assign(IdToken{service_.IdToken()}); }
  bool SignOut() override;

 private:
  void OnSignInStatusChanged();

  GamesService& service_;
  std::string currentlyHandlingIdToken_;
};

class GameCenterContext final : public AccountLink {
 public:
  explicit GameCenterContext(GameCenterSdk& sdk) : sdk_(sdk) {}

  void Initialize(AccountDirectory& accounts);
  void AssignToCurrentUser() override;
  bool SignOut() override { return false; }

 private:
  void OnSignInStatusChanged();
  void Identify(std::function<void(const PlatformIdentity&)> then);

  GameCenterSdk& sdk_;
};

}  // namespace morvane::services
