#pragma once
// What the game asks of the two kinds of games service that platforms have. One names its player by a token, the other
// by an id with a signature.
#include <cstdint>
#include <functional>
#include <string>

#include "foundation/base/signal.h"

namespace morvane::services {

class GamesSdk {
 public:
  virtual ~GamesSdk() = default;
  virtual bool IsInstalled() const = 0;
  virtual bool CanBeInstalled() const = 0;
  virtual void FixInstallation() = 0;
  virtual void SetWebClientId(const std::string& id) = 0;
  // `done` comes when the attempt has ended, after `SignInStatusChanged`.
  virtual void SignIn(std::function<void()> done) = 0;
  virtual void SignInSilent(std::function<void()> done) = 0;
  virtual void SignOut(std::function<void()> done) = 0;
  virtual bool IsSignedIn() const = 0;
  virtual std::string GetIdToken() const = 0;
  virtual std::string GetUserId() const = 0;
  virtual std::string GetName() const = 0;
  virtual void ShowLeaderboards() = 0;
  virtual void ShowAchievements() = 0;
  virtual void SubmitLeaderboard(const std::string& id, int64_t score) = 0;
  virtual void UnlockAchievement(const std::string& id) = 0;
  Signal<> SignInStatusChanged;
  Signal<bool> ConnectStatusChanged;
};

struct GameCenterSignature {
  std::string url, signature, salt, timestamp;
};

class GameCenterSdk {
 public:
  virtual ~GameCenterSdk() = default;
  virtual void AuthenticatePlayer() = 0;
  virtual bool IsSignedIn() const = 0;
  virtual std::string PlayerId() const = 0;
  virtual void RequestSignature(std::function<void(const GameCenterSignature&)> answer) = 0;
  Signal<> SignInStatusChanged;
};

}  // namespace morvane::services
