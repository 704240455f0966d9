#pragma once
// Screens: menus, boxes, panels. Each is a template whose first object carries a class like this one:
//
//   struct UpgradeAreaConfig { std::string areaId; };   // what it is opened with
//
//   class UpgradeAreaScreen final : public CloseableScreen<UpgradeAreaConfig> {
//     void OnShow(bool firstTime) override {
//       if (firstTime) Listen(upgradeButton_->Clicked, [this] { Upgrade(); });
//       headerText_->SetText(config.areaId);
//     }
//     ...
//   };
//
//   Menu().PushScreen(upgradeAreaScreen, {.areaId = id}, [this] { Refresh(); });
//
// The controller shows it, hides it while another one lies on top, fades it in and out, and destroys it in the end.
#include <functional>
#include <string>
#include <utility>

#include "engine/scene/component.h"
#include "foundation/content/part.h"
#include "ui/sound/sounds.h"

namespace morvane::engine {
class Animator;
}

namespace morvane::ui {

class ScreenController;
class SimpleButton;
class StatefulButton;

// What all screens have in common. Designers write it as `class: CloseableScreen`.
class IScreen : public Component {
 public:
  struct Config {};
  using Closed = std::function<void()>;
  void Init(Config, Closed closed) { closed_ = std::move(closed); }

  const std::string& ScreenId() const;  // the name of its template
  ScreenController& Controller() const { return *controller_; }
  bool IsClosing() const { return isDisposed_; }  // it fades out, and nothing on it can be pressed any more

  void Serialize(Archive& ar) override;

 protected:
  // `firstTime` when it is opened, else when the one above it has gone.
  virtual void OnShow(bool /*firstTime*/) {}
  // `lastTime` when it is closed, else when another one comes on top.
  virtual void OnHide(bool /*lastTime*/) {}
  // The player wants to leave, by the close button, a tap beside the screen, or the back key.
  virtual void OnDefaultCloseAction() { Close(); }

  // Tells whoever opened it, then goes. What happens to it afterwards no longer counts.
  void Close() { CloseWith(nullptr); }
  void CloseWith(const std::function<void()>& answer);

 private:
  friend class ScreenController;
  void Show(bool firstTime);
  void Hide(bool lastTime);
  void FadeIn() { Fade(fadeIn_, fadeInSound_); }
  void FadeOut() { Fade(fadeOut_, fadeOutSound_); }
  void Fade(const std::string& state, const AudioClipWithVolumeConfig& sound);
  bool IsFading() const;

  std::string fadeIn_, fadeOut_;  // states of its animator
  AudioClipWithVolumeConfig fadeInSound_, fadeOutSound_;
  Part<StatefulButton> closeButton_;
  Part<SimpleButton> clickCatcher_;  // around the panel
  bool disableBackButton_ = false;
  bool hidesNavBar_ = false;

  ScreenController* controller_ = nullptr;
  bool isDisposed_ = false;
  Closed closed_;
};

// A screen that is opened with a record, and perhaps has an answer: CloseableScreen<BattleInfoConfig,
// BattleInfoResult>.
template <class ConfigType, class... Answer>
class CloseableScreen : public IScreen {
 public:
  using Config = ConfigType;
  using Closed = std::function<void(Answer...)>;
  void Init(Config with, Closed closed) {
    config = std::move(with);
    closed_ = std::move(closed);
  }

 protected:
  void Close(Answer... answer) {
    CloseWith([&] {
      if (closed_) closed_(answer...);
    });
  }
  void OnDefaultCloseAction() override { Close(Answer()...); }

  Config config;

 private:
  Closed closed_;
};

}  // namespace morvane::ui
