#include "views/settings/sign_in_panel.h"

#include "engine/scene/scene_object.h"

namespace morvane::views {

using State = GamesService::SignInState;

void SignInPanel::OnEnable() {
  GamesService* service = GamesService::Instance();
  Object().SetActive(service);
  if (!service) return;
  clicked_ = signInButton_->Clicked.Connect([this, service] {
    service->State() == State::SignedIn ? service->SignOut() : service->SignIn();
    Refresh();
  });
  changed_ = service->SignInStateChanged.Connect([this] { Refresh(); });
  Refresh();
}

void SignInPanel::OnDisable() {
  clicked_.End();
  changed_.End();
}

void SignInPanel::Refresh() {
  const GamesService& service = *GamesService::Instance();
  const State state = service.State();
  signInButton_->Object().SetActive(state != State::SigningIn);
  spinner_->SetActive(state == State::SigningIn);
  signInText_->SetActive(state == State::SignedOut);
  signOutText_->SetActive(state == State::SignedIn);
  userNameLabel_->Object().SetActive(state == State::SignedIn);
  userNameLabel_->SetText(service.DisplayName());
}

void SignInPanel::Serialize(Archive& ar) {
  ar("signInButton", signInButton_);
  ar("signInText", signInText_);
  ar("signOutText", signOutText_);
  ar("spinner", spinner_);
  ar("userNameLabel", userNameLabel_);
}

}  // namespace morvane::views
