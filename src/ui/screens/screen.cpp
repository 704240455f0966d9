#include "ui/screens/screen.h"

#include "engine/animation/animator.h"
#include "engine/scene/scene_object.h"
#include "foundation/base/event_bus.h"
#include "ui/controls/button.h"
#include "ui/screens/back_button.h"
#include "ui/screens/navigation_events.h"
#include "ui/screens/screen_controller.h"

namespace morvane::ui {

const std::string& IScreen::ScreenId() const { return Object().origin ? Object().origin->name : Object().name; }

void IScreen::Show(bool firstTime) {
  if (firstTime) {
    BackButtonStack* backButton = BackButtonStack::Instance();
    // A screen that was opened from here may still wait for a fade, and will tell this one its answer. So this one
    // stays.
    const auto canLeave = [this] { return !isDisposed_ && !controller_->HasWaitingScreen(); };
    const auto leave = [this, canLeave] {
      if (canLeave()) OnDefaultCloseAction();
    };
    if (backButton && !disableBackButton_) {
      Keep(controller_->IsAboveMenus() ? backButton->AddCallbackAboveMenus(Object(), leave)
                                       : backButton->AddCallback(leave));
    }
    // A smaller screen on top of this one goes first. Once this one fades out, what lies on top may be new, and stays.
    const auto leaveAll = [this, canLeave, leave] {
      if (canLeave() && controller_->CloseAbove(*this)) leave();
    };
    if (closeButton_) Listen(closeButton_->Clicked, leaveAll);
    if (clickCatcher_) Listen(clickCatcher_->Clicked, leaveAll);
  }
  if (hidesNavBar_) NotifyAll(HideNavigation{});
  OnShow(firstTime);
}

void IScreen::Hide(bool lastTime) {
  if (lastTime) StopListening();
  if (hidesNavBar_) NotifyAll(ShowNavigation{});
  OnHide(lastTime);
}

void IScreen::CloseWith(const std::function<void()>& answer) {
  if (isDisposed_) return;
  controller_->Close(*this, [&] {
    if (answer) answer();
    if (closed_) closed_();
  });
}

void IScreen::Fade(const std::string& state, const AudioClipWithVolumeConfig& sound) {
  PlayMenuSound(sound);
  Animator* animator = Object().Get<Animator>();
  if (animator && !state.empty()) animator->Play(state);
}

// Whatever happens to the screen meanwhile, its fade comes to an end.
bool IScreen::IsFading() const {
  const Animator* animator = Object().Get<Animator>();
  if (!animator || !animator->IsRunning() || !animator->IsPlaying()) return false;
  return animator->State() == fadeIn_ || animator->State() == fadeOut_;
}

void IScreen::Serialize(Archive& ar) {
  ar("fadeIn", fadeIn_);
  ar("fadeOut", fadeOut_);
  ar("fadeInSound", fadeInSound_);
  ar("fadeOutSound", fadeOutSound_);
  ar.Optional("closeButton", closeButton_);
  ar.Optional("clickCatcher", clickCatcher_);
  ar("disableBackButton", disableBackButton_);
  ar("hidesNavBar", hidesNavBar_);
}

}  // namespace morvane::ui
