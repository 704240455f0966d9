#pragma once
// A desktop has no games service. Given a name, these two pretend that there is one, with that player in it: this is
// how linking and conflicts are played and tested. The name proves nothing, and only the stand-in server believes it.
#include "foundation/base/log.h"
#include "services/platform/delayed_calls.h"
#include "services/platform/games/games_sdks.h"

namespace morvane::services {

class StandInGames final : public GamesSdk {
 public:
  StandInGames(DelayedCalls& later, std::string name) : later_(later), name_(std::move(name)) {}

  bool IsInstalled() const override { return !name_.empty(); }
  bool CanBeInstalled() const override { return false; }
  void FixInstallation() override { Tell("There is nothing to install on a desktop."); }
  void SetWebClientId(const std::string&) override {}
  void SignIn(std::function<void()> done) override { Become(IsInstalled(), std::move(done)); }
  void SignInSilent(std::function<void()> done) override { SignIn(std::move(done)); }
  void SignOut(std::function<void()> done) override { Become(false, std::move(done)); }
  bool IsSignedIn() const override { return isSignedIn_; }
  std::string GetIdToken() const override { return isSignedIn_ ? "stand-in:" + name_ : ""; }
  std::string GetUserId() const override { return GetName(); }
  std::string GetName() const override { return isSignedIn_ ? name_ : ""; }

  // It has no pages and keeps no scores: the log tells what it was asked.
  void ShowLeaderboards() override { Tell("Show leaderboards"); }
  void ShowAchievements() override { Tell("Show achievements"); }
  void SubmitLeaderboard(const std::string& id, int64_t score) override {
    Tell("Submit " + std::to_string(score) + " to " + id);
  }
  void UnlockAchievement(const std::string& id) override { Tell("Unlock " + id); }

 private:
  static void Tell(const std::string& line) { Logger("StandInGames").Info(line); }
  void Become(bool isSignedIn, std::function<void()> done) {
    later_.Soon([this, isSignedIn, done = std::move(done)] {
      isSignedIn_ = isSignedIn;
      SignInStatusChanged();
      done();
    });
  }

  DelayedCalls& later_;
  const std::string name_;
  bool isSignedIn_ = false;
};

class StandInGameCenter final : public GameCenterSdk {
 public:
  StandInGameCenter(DelayedCalls& later, std::string name) : later_(later), name_(std::move(name)) {}

  void AuthenticatePlayer() override {
    if (name_.empty()) return;
    later_.Soon([this] {
      isSignedIn_ = true;
      SignInStatusChanged();
    });
  }
  bool IsSignedIn() const override { return isSignedIn_; }
  std::string PlayerId() const override { return isSignedIn_ ? name_ : ""; }
  void RequestSignature(std::function<void(const GameCenterSignature&)> answer) override {
    if (!isSignedIn_) return;
    later_.Soon([answer = std::move(answer)] { answer({"https://stand-in.example/key", "stand-in", "salt", "0"}); });
  }

 private:
  DelayedCalls& later_;
  const std::string name_;
  bool isSignedIn_ = false;
};

}  // namespace morvane::services
