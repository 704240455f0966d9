#pragma once
// Buttons. The one that most things are pressed with can be disabled and still be pressed, to say what is missing:
//
//   upgradeButton->SetState(canPay);
//   Listen(upgradeButton->Clicked, [this] { Upgrade(); });
//   Listen(upgradeButton->DisabledClicked, [this] { ShowWhatIsMissing(); });
//
// Each is known by its id (see ui_manager.h), reports its clicks there first, and obeys tutorials.
#include "engine/platform.h"
#include "engine/widgets/selectable.h"
#include "foundation/base/signal.h"
#include "foundation/content/part.h"
#include "ui/controls/hold_repeat.h"
#include "ui/guidance/ui_manager.h"
#include "ui/sound/sounds.h"

namespace morvane::ui {

class ButtonFX;
class LocalizableText;

// Without looks, sounds and states: for what lies behind a box and closes it.
class SimpleButton final : public Selectable {
 public:
  Signal<> Clicked;
  UiElement element{*this};

  void Serialize(Archive& ar) override;

 private:
  void OnEnable() override { element.Register(); }
  void OnClicked() override;
};

class StatefulButton final : public Selectable {
 public:
  Signal<> Clicked;
  Signal<> DisabledClicked;

  void SetState(bool enabled);
  bool State() const { return state_; }

  // Of several buttons that lead to places, the selected one leads to where the player is now.
  void SetSelected(bool selected);

  // Without a pressed one, the sprite stays when it is pressed.
  void SetEnabledSprite(PictureRef sprite, PictureRef pressed = {});
  void SetDisabledSprite(PictureRef sprite, PictureRef pressed = {});

  LocalizableText* Text() const { return contentText_.Get(); }
  Widget* ContentTransform() const { return contentTransform_.Get(); }  // what sinks when it is pressed

  UiElement element{*this};
  HoldRepeat hold;  // when `enableTapAndHold` is set

  void Serialize(Archive& ar) override;

 private:
  struct Look {
    PictureRef normal, pressed;
    Color text;  // all texts on it; white leaves them as they are
  };

  void Awake() override;
  void OnEnable() override { element.Register(); }
  void Update() override;
  void OnStateChanged(Selectable::State state) override;
  void OnClick(const Pointer& pointer) override;
  void OnClicked() override;
  const Picture* ShownPicture() const override;

  const Look& ShownLook() const;
  void ColorTexts() const;
  void HandlePress();
  void PlayFeedback();
  void VibrateIfWanted(Vibration kind) const;

  Part<LocalizableText> contentText_;
  Part<Widget> contentTransform_;
  glm::vec2 contentOffset_{0, 3};  // while it is pressed
  Look enabledLook_, disabledLook_, selectedLook_;
  AudioClipWithVolumeConfig enabledSound_, disabledSound_;
  float sfxCooldown_ = 0.1f;
  TemplateRef<ButtonFX> buttonFx_;
  bool enableMultitouch_ = false;
  bool enableTapAndHold_ = false;
  bool enableVibration_ = false;

  bool state_ = true;
  bool wasEnabled_ = true;  // when the finger came down on it
  bool isSelected_ = false;
  double lastFeedback_ = -1;
};

}  // namespace morvane::ui
