#include "services/platform/games/account_link.h"

#include "foundation/base/log.h"

namespace morvane::services {

static const Logger kLog("GamesServiceContext");

void AccountLink::Link(const PlatformIdentity& identity) {
  accounts_->Lookup(identity, [this, identity](const LinkedAccount& account) {
    if (!account.isKnownUser) return accounts_->Assign(identity);
    if (account.userId == accounts_->CurrentUserId()) return accounts_->Recognize(account);
    accounts_->FetchLocations(account, [this, account](const Locations& locations) {
      conflictingAccount_ = account;
      conflictingAccountLocations_ = locations;
      hasAccountConflict_ = true;
      AccountConflictDetected();
    });
  });
}

// ---- by a token

void GamesServiceContext::Initialize(AccountDirectory& accounts, bool firstSignIn, Done done) {
  if (accounts_ || !service_.IsInstalled()) return done();
  accounts_ = &accounts;
  signInStatus_ = service_.SignInStateChanged.Connect([this] { OnSignInStatusChanged(); });
  if (firstSignIn) return service_.SignIn(std::move(done));
  if (service_.IsAutoSignIn()) return service_.SignInSilent(std::move(done));
  done();
}

void GamesServiceContext::OnResume() {
  if (accounts_ && service_.IsAutoSignIn()) service_.SignInSilent();
}

bool GamesServiceContext::SignOut() {
  service_.SignOut();
  return true;
}

void GamesServiceContext::OnSignInStatusChanged() {
  const bool isSignedIn = service_.IsSignedIn();
  kLog.Info(std::string("Sign in status changed: initialized: True IsSignedIn: ") + (isSignedIn ? "True" : "False"));
  if (!isSignedIn) {
    currentlyHandlingIdToken_.clear();  // a player who signs in again wants to be asked again
    return kLog.Info("Canceling GamesService Not Signed In!");
  }
  const std::string token = service_.IdToken();
  if (token == currentlyHandlingIdToken_) return kLog.Info("Canceling already handled this idToken!");
  currentlyHandlingIdToken_ = token;
  Link(IdToken{token});
}

// ---- by a signature

void GameCenterContext::Initialize(AccountDirectory& accounts) {
  if (std::exchange(accounts_, &accounts)) return;
  sdk_.AuthenticatePlayer();
  signInStatus_ = sdk_.SignInStatusChanged.Connect([this] { OnSignInStatusChanged(); });
  OnSignInStatusChanged();
}

void GameCenterContext::OnSignInStatusChanged() {
  if (sdk_.IsSignedIn()) Identify([this](const PlatformIdentity& identity) { Link(identity); });
}

void GameCenterContext::AssignToCurrentUser() {
  Identify([this](const PlatformIdentity& identity) { accounts_->Assign(identity); });
}

void GameCenterContext::Identify(std::function<void(const PlatformIdentity&)> then) {
  sdk_.RequestSignature([this, then = std::move(then)](const GameCenterSignature& signature) {
    then(GameCenterPlayer{sdk_.PlayerId(), signature});
  });
}

}  // namespace morvane::services
