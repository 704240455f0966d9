#pragma once
// The player's account with the games service of the platform, with which progress can be taken to another device.
// If he was signed in last time, he is signed in again without being asked.
#include "foundation/base/one.h"
#include "foundation/storage/files.h"
#include "services/platform/games/games_sdks.h"
#include "services/platform/library_base.h"

namespace morvane::services {

struct GamesServiceConfig final : Asset {
  std::string appId, webClientId;
  void Serialize(Archive& ar) override;
};

class GamesService : public One<GamesService> {
 public:
  enum class SignInState { SignedOut, SignedIn, SigningIn, SigningInSilent };
  Signal<> SignInStateChanged;

  GamesService(GamesSdk& sdk, Files& files, const AssetStore& content);

  bool IsInstalled() const { return sdk_.IsInstalled(); }
  bool CanBeInstalled() const { return sdk_.CanBeInstalled(); }
  void FixInstallation() { sdk_.FixInstallation(); }

  void SignIn(Done done = [] {});
  void SignInSilent(Done done = [] {});
  void SignOut(Done done = [] {});
  bool IsAutoSignIn() const;

  bool IsSignedIn() const { return sdk_.IsSignedIn(); }
  bool IsSigningIn() const { return state_ == SignInState::SigningIn || state_ == SignInState::SigningInSilent; }
  std::string IdToken() const { return sdk_.GetIdToken(); }
  std::string UserId() const { return sdk_.GetUserId(); }
  std::string DisplayName() const { return sdk_.GetName(); }

  void ShowLeaderboards() { sdk_.ShowLeaderboards(); }
  void ShowAchievements() { sdk_.ShowAchievements(); }
  void SubmitLeaderboard(const std::string& id, int64_t score) { sdk_.SubmitLeaderboard(id, score); }
  void UnlockAchievement(const std::string& id) { sdk_.UnlockAchievement(id); }

 private:
  struct Stored {
    bool hasStoredSignIn = false;
    bool signInAutomatic = true;
    void Serialize(Archive& ar);
  };
  Done Begin(SignInState attempt, Done done);
  void OnSignInStatusChanged();
  void AdoptStatus();
  void SetSignedIn(bool isSignedIn);

  GamesSdk& sdk_;
  Files& files_;
  const AssetStore& content_;
  Stored stored_;
  SignInState state_ = SignInState::SignedOut;
  Connection signInStatus_, connectStatus_;
};

}  // namespace morvane::services
