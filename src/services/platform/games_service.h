#pragma once
// The player's account with the games service of the platform, with which progress can be taken to another device. A
// desktop has none: what a phone offers takes this place.
#include <string>

#include "foundation/base/one.h"
#include "foundation/base/signal.h"

namespace morvane::services {

class GamesService : public One<GamesService> {
 public:
  enum class SignInState { SignedOut, SignedIn, SigningIn };
  Signal<> SignInStateChanged;

  virtual ~GamesService() = default;
  virtual SignInState State() const { return SignInState::SignedOut; }
  virtual std::string DisplayName() const { return {}; }
  virtual void SignIn() {}
  virtual void SignOut() {}
};

}  // namespace morvane::services
