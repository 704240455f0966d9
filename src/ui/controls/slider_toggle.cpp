#include "ui/controls/slider_toggle.h"

#include "engine/animation/animator.h"

namespace morvane::ui {

static constexpr std::string_view kActivated = "activated";

void SliderToggleButton::SetState(bool on) {
  state_ = on;
  Object().Get<Animator>()->SetBool(kActivated, on);
  Toggled(on);
}

// It stands where it belongs, without sliding there.
void SliderToggleButton::OnEnable() {
  Animator& animator = *Object().Get<Animator>();
  animator.SetBool(kActivated, state_);
  animator.Play(state_ ? "SliderActivation" : "SliderDeactivation", 1);
}

void SliderToggleButton::Flip() {
  if (!element_.TakePress()) return;
  PlayMenuSound(sound_);
  SetState(!state_);
}

void SliderToggleButton::Serialize(Archive& ar) {
  Selectable::Serialize(ar);
  element_.Serialize(ar);
  ar("sound", sound_);
}

}  // namespace morvane::ui
