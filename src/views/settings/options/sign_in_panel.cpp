#include "views/settings/options/sign_in_panel.h"

#include "engine/scene/scene_object.h"

namespace morvane::views {

void SignInPanel::OnEnable() {
  GamesService& service = *GamesService::Instance();
  if (!service.IsInstalled()) return Object().SetActive(false);
  clicked_ = signInButton_->Clicked.Connect([this, &service] {
    service.IsSignedIn() ? service.SignOut() : service.SignIn();
    Refresh();
  });
  changed_ = service.SignInStateChanged.Connect([this] { Refresh(); });
  Refresh();
}

void SignInPanel::OnDisable() {
  clicked_.End();
  changed_.End();
}

void SignInPanel::Refresh() {
  const GamesService& service = *GamesService::Instance();
  signInButton_->SetState(!service.IsSigningIn());
  spinner_->SetActive(service.IsSigningIn());
  serviceImage_->SetActive(!service.IsSigningIn());
  signInText_->SetActive(!service.IsSignedIn());
  signOutText_->SetActive(service.IsSignedIn());
  userNameLabel_->Object().SetActive(service.IsSignedIn());
  userNameLabel_->SetText(service.DisplayName());
}

void SignInPanel::Serialize(Archive& ar) {
  ar("signInButton", signInButton_);
  ar("signInText", signInText_);
  ar("signOutText", signOutText_);
  ar("spinner", spinner_);
  ar("serviceImage", serviceImage_);
  ar("userNameLabel", userNameLabel_);
}

}  // namespace morvane::views
