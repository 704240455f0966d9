#include "services/platform/games/games_service.h"

#include "foundation/storage/record_file.h"

namespace morvane::services {

static const Logger kLog("GamesService");
static constexpr const char* kFileName = "gpgs_settings.dat";

static std::string Word(bool yes) { return yes ? "True" : "False"; }

GamesService::GamesService(GamesSdk& sdk, Files& files, const AssetStore& content)
    : sdk_(sdk), files_(files), content_(content) {
  if (!LoadRecord(files, kFileName, stored_)) stored_ = {};
  signInStatus_ = sdk.SignInStatusChanged.Connect([this] { OnSignInStatusChanged(); });
  connectStatus_ = sdk.ConnectStatusChanged.Connect(
      [](bool isConnected) { kLog.Info(isConnected ? "API connected!" : "API connection failed!"); });
}

void GamesService::SignIn(Done done) { sdk_.SignIn(Begin(SignInState::SigningIn, std::move(done))); }
void GamesService::SignInSilent(Done done) { sdk_.SignInSilent(Begin(SignInState::SigningInSilent, std::move(done))); }

// The call that this returns ends the attempt, even if the status has not changed.
Done GamesService::Begin(SignInState attempt, Done done) {
  sdk_.SetWebClientId(LibraryConfig<GamesServiceConfig>(content_, "games_service_config").webClientId);
  state_ = attempt;
  return [this, done = std::move(done)] {
    if (IsSigningIn()) AdoptStatus();
    done();
  };
}

void GamesService::SignOut(Done done) {
  SetSignedIn(false);
  state_ = SignInState::SignedOut;
  sdk_.SignOut(std::move(done));
}

bool GamesService::IsAutoSignIn() const {
  kLog.Debug("Check Auto Sign in: " +
             (stored_.hasStoredSignIn ? "stored " + Word(stored_.signInAutomatic) : "default true"));
  return !stored_.hasStoredSignIn || stored_.signInAutomatic;
}

void GamesService::OnSignInStatusChanged() {
  kLog.Info("Sign in status changed: " + Word(IsSignedIn()));
  SetSignedIn(IsSignedIn());
  AdoptStatus();
}

void GamesService::AdoptStatus() {
  state_ = IsSignedIn() ? SignInState::SignedIn : SignInState::SignedOut;
  SignInStateChanged();
}

void GamesService::SetSignedIn(bool isSignedIn) {
  stored_ = {.hasStoredSignIn = true, .signInAutomatic = isSignedIn};
  SaveRecord(files_, kFileName, stored_);
}

void GamesService::Stored::Serialize(Archive& ar) {
  if (!ar.Version(1)) return;
  ar("hasStoredSignIn", hasStoredSignIn);
  ar("signInAutomatic", signInAutomatic);
}

void GamesServiceConfig::Serialize(Archive& ar) {
  ar("appId", appId);
  ar("webClientId", webClientId);
}

}  // namespace morvane::services
