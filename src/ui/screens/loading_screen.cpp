#include "ui/screens/loading_screen.h"

#include "engine/animation/animator.h"

namespace morvane::ui {

void LoadingScreenContext::TriggerLoading(std::function<void()> onClosed) {
  LoadingScreenContext* const screen = Instance();
  if (!screen) {  // nothing to wait for
    if (onClosed) onClosed();
    return;
  }
  screen->release_.Stop();
  screen->clickCatcher_->SetActive(true);
  screen->cover_ = screen->Run(screen->Cover(std::move(onClosed)));
}

void LoadingScreenContext::StopLoading() {
  LoadingScreenContext* const screen = Instance();
  if (!screen) return;
  screen->cover_.Stop();
  screen->SetLoadingStatus(false);
  screen->release_.Stop();
  screen->release_ = screen->Run(screen->Release());
}

bool LoadingScreenContext::BlocksInput() { return Instance() && Instance()->clickCatcher_->IsActive(); }

void LoadingScreenContext::Awake() { clickCatcher_->SetActive(false); }

void LoadingScreenContext::SetLoadingStatus(bool isLoading) {
  if (Animator* animator = Object().Get<Animator>()) animator->SetBool("isLoading", isLoading);
}

Routine LoadingScreenContext::Cover(std::function<void()> onClosed) {
  SetLoadingStatus(true);
  co_await Seconds(0.5f);
  if (onClosed) onClosed();
}

// A tap that was on its way to the old scene presses nothing in the new one.
Routine LoadingScreenContext::Release() {
  co_await Seconds(0.25f);
  clickCatcher_->SetActive(false);
}

void LoadingScreenContext::Serialize(Archive& ar) { ar("clickCatcher", clickCatcher_); }

}  // namespace morvane::ui
