#include "ui/controls/toggle.h"

namespace morvane::ui {

void ToggleButton::Awake() {
  button_->takesDoubleClicks = false;
  Listen(button_->Clicked, [this] {
    SetState(!state_);
    Toggled(state_);
  });
  Show();
}

void ToggleButton::SetState(bool on) {
  if (state_ == on) return;
  state_ = on;
  Show();
}

void ToggleButton::Show() {
  if (onContent_) onContent_->SetActive(state_);
  if (offContent_) offContent_->SetActive(!state_);
  if (state_ && onSprite_) {
    button_->SetEnabledSprite(onSprite_, onPressedSprite_);
  } else if (offSprite_) {
    button_->SetEnabledSprite(offSprite_, offPressedSprite_);
  }
}

void ToggleButton::Serialize(Archive& ar) {
  ar("button", button_);
  ar.Optional("onContent", onContent_);
  ar.Optional("offContent", offContent_);
  ar("onSprite", onSprite_);
  ar("onPressedSprite", onPressedSprite_);
  ar("offSprite", offSprite_);
  ar("offPressedSprite", offPressedSprite_);
}

void InfoToggle::OnEnable() {
  infoClickAble_->takesDoubleClicks = false;
  clicked_ = infoClickAble_->Clicked.Connect([this] { infoDisplay_->SetActive(!infoDisplay_->IsActive()); });
}

void InfoToggle::Serialize(Archive& ar) {
  ar("infoClickAble", infoClickAble_);
  ar("infoDisplay", infoDisplay_);
}

}  // namespace morvane::ui
