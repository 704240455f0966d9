#include "ui/controls/button.h"

#include "engine/animation/animator.h"
#include "engine/geometry/vector_field.h"
#include "engine/input/input.h"
#include "engine/scene/world.h"
#include "foundation/storage/settings.h"
#include "ui/controls/localizable_text.h"
#include "ui/effects/effect_layer.h"

namespace morvane::ui {

void SimpleButton::OnClicked() {
  if (element.TakePress()) Clicked();
}

void SimpleButton::Serialize(Archive& ar) {
  Selectable::Serialize(ar);
  element.Serialize(ar);
}

// ---- looks

void StatefulButton::Awake() {
  Selectable::Awake();
  ColorTexts();
}

void StatefulButton::SetState(bool enabled) {
  if (state_ && !enabled && IsHeld()) VibrateIfWanted(Vibration::Failure);
  if (std::exchange(state_, enabled) != enabled) ColorTexts();
}

void StatefulButton::SetSelected(bool selected) {
  if (std::exchange(isSelected_, selected) == selected) return;
  ColorTexts();
  if (Animator* animator = Object().Get<Animator>()) animator->SetBool("selected", selected);
}

void StatefulButton::SetEnabledSprite(PictureRef normal, PictureRef pressed) {
  enabledLook_.normal = normal;
  enabledLook_.pressed = pressed;
}

void StatefulButton::SetDisabledSprite(PictureRef normal, PictureRef pressed) {
  disabledLook_.normal = normal;
  disabledLook_.pressed = pressed;
}

const StatefulButton::Look& StatefulButton::ShownLook() const {
  if (!state_ || GetState() == Selectable::State::Disabled) return disabledLook_;
  return isSelected_ ? selectedLook_ : enabledLook_;
}

const Picture* StatefulButton::ShownPicture() const {
  const Look& look = ShownLook();
  return IsHeld() && look.pressed ? look.pressed.Get() : look.normal.Get();
}

void StatefulButton::ColorTexts() const {
  if (ShownLook().text == Color()) return;
  for (Label* text : Object().AllBelow<Label>()) text->color = ShownLook().text;
}

void StatefulButton::OnStateChanged(Selectable::State state) {
  const bool isPressed = state == Selectable::State::Pressed;
  if (isPressed) wasEnabled_ = state_;
  if (isPressed) PlayFeedback();
  if (contentTransform_) contentTransform_->Object().motion.offset = isPressed ? contentOffset_ : glm::vec2(0);
  ColorTexts();
}

// ---- presses

// Holding the button, or the first click of a double click, may have spent all that there was. Then the player has not
// asked for more, and is not told what is missing.
void StatefulButton::OnClick(const Pointer& pointer) {
  if (state_ || !(wasEnabled_ || pointer.isSecondClick)) Selectable::OnClick(pointer);
}

void StatefulButton::OnClicked() {
  if (!hold.IsRepeating()) HandlePress();  // holding it has made the presses already
}

void StatefulButton::Update() {
  Selectable::Update();
  if (!enableTapAndHold_) return;
  hold.Step(
      GetWorld().time.realFrame, [this] { return IsHeld() && state_ && IsRunning() && !Object().IsGone(); },
      [this] { HandlePress(); });
}

void StatefulButton::HandlePress() {
  if (!enableMultitouch_ && Input::Instance() && Input::Instance()->Touches().size() > 1) return;
  if (!IsRunning() || !IsInteractable() || !element.TakePress()) return;
  if (hold.IsRepeating()) PlayFeedback();
  if (state_) {
    Clicked();
  } else {
    DisabledClicked();
  }
}

void StatefulButton::PlayFeedback() {
  const double now = GetWorld().time.realNow;
  if (lastFeedback_ >= 0 && now - lastFeedback_ < sfxCooldown_) return;
  lastFeedback_ = now;
  if (!state_ || !IsInteractable()) {
    PlayMenuSound(disabledSound_);
    if (!hold.IsRepeating()) VibrateIfWanted(Vibration::Failure);
    return;
  }
  PlayMenuSound(enabledSound_);
  VibrateIfWanted(hold.IsRepeating() ? Vibration::Tick : Vibration::LongTick);
  FXLayerManager* effects = FXLayerManager::Instance();
  if (effects && buttonFx_ && contentTransform_) effects->PlayButtonFx(buttonFx_, contentTransform_->ScreenPosition());
}

void StatefulButton::VibrateIfWanted(Vibration kind) const {
  const LocalSettingsManager* settings = LocalSettingsManager::Instance();
  if (enableVibration_ && settings && settings->Vibration()) Vibrate(kind);
}

void StatefulButton::Serialize(Archive& ar) {
  Widget::Serialize(ar);
  ar("color", color);
  ar("interactable", interactable);
  element.Serialize(ar);
  ar.Optional("contentText", contentText_);
  ar.Optional("contentTransform", contentTransform_);
  ReadVector(ar, "contentOffset", contentOffset_);
  ar("enabledImage", enabledLook_.normal);
  ar("enabledPressedImage", enabledLook_.pressed);
  ar("disabledImage", disabledLook_.normal);
  ar("disabledPressedImage", disabledLook_.pressed);
  ar("selectedImage", selectedLook_.normal);
  ar("selectedPressedImage", selectedLook_.pressed);
  ar("textColor", enabledLook_.text);
  ar("disabledTextColor", disabledLook_.text);
  ar("selectedTextColor", selectedLook_.text);
  ar("enabledSound", enabledSound_);
  ar("disabledSound", disabledSound_);
  ar("sfxCooldown", sfxCooldown_);
  ar.Optional("buttonFx", buttonFx_);
  ar("enableMultitouch", enableMultitouch_);
  ar("enableTapAndHold", enableTapAndHold_);
  hold.Serialize(ar);
  ar("enableVibration", enableVibration_);
}

}  // namespace morvane::ui
