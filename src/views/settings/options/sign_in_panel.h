#pragma once
// The player's account with the games service of the platform. Where there is none, the panel is not there.
#include "services/platform/games/games_service.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"

namespace morvane::views {

class SignInPanel final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnEnable() override;
  void OnDisable() override;
  void Refresh();

  Part<StatefulButton> signInButton_;
  Part<SceneObject> signInText_, signOutText_, spinner_, serviceImage_;
  Part<LocalizableText> userNameLabel_;
  Connection clicked_, changed_;
};

}  // namespace morvane::views
