#include "views/settings/outside/interlude.h"

#include <cmath>

#include "engine/scene/world.h"
#include "foundation/time/session.h"
#include "ui/screens/back_button.h"
#include "ui/sound/audio_manager.h"

namespace morvane::views {

void VideoInterlude::Play(HouseAds& ads) {
  ads_ = &ads;
  if (auto* idleReward = IdleRewardManager::Instance())
    idleReward->UnblockIdleReward();  // nobody leaves the game for it
  GetWorld().Keep(Object());          // a library's video would not end with the scene either
  Listen(closeButton_->Clicked, [this] { End(); });
  Keep(BackButtonStack::Instance()->AddCallbackAboveMenus(Object(), [this] { End(); }));
  AudioManager::Instance()->PlayMusicOneShot(tune_);
  ShowTimeLeft();
}

void VideoInterlude::Update() {
  if (!ads_) return;  // it is only looked at
  played_ += GetWorld().time.realFrame;
  if (played_ < seconds_) return ShowTimeLeft();
  ads_->OnWatchedToTheEnd();
  End();
}

void VideoInterlude::ShowTimeLeft() {
  countdownText_->SetText(static_cast<int32_t>(std::ceil(seconds_ - played_)));
  progressBar_->SetValue(played_ / seconds_);
}

void VideoInterlude::End() {
  StopListening();
  Object().Destroy();
  std::exchange(ads_, nullptr)->OnClosed();
}

void VideoInterlude::Serialize(Archive& ar) {
  ar("seconds", seconds_);
  ar("tune", tune_);
  ar("countdownText", countdownText_);
  ar("progressBar", progressBar_);
  ar("closeButton", closeButton_);
}

}  // namespace morvane::views
