#include "ui/effects/reward_flight.h"

#include <algorithm>
#include <glm/common.hpp>

#include "foundation/base/random.h"

namespace morvane::ui {

static constexpr float kApart = 0.06f;  // seconds from one icon to the next

void BezierRewardFx::Init(glm::vec2 startPoint, glm::vec2 endPoint) {
  startPoint_ = startPoint;
  endPoint_ = endPoint;
  hasArrived_ = false;
  const float scale = Painter::Instance()->renderer.Scale();
  const auto chance = [scale](float least, float most) {
    return scale * (Random::Instance() ? Random::Instance()->Between(least, most) : most);
  };
  bends_.clear();
  for (size_t i = 0; i < icons_.size(); ++i) {
    const glm::vec2 middle = bezierPoint_ ? bezierPoint_->ScreenPosition() : (startPoint + endPoint) / 2.f;
    bends_.push_back(middle + glm::vec2(chance(0, 100), -chance(0, 100)));
  }
  PlayMenuSound(claimSFX_);
  Update();
}

void BezierRewardFx::SetIcon(PictureRef icon) {
  for (const Part<Image>& each : icons_) each->sprite = icon;
}

glm::vec2 BezierRewardFx::PointAt(float t, glm::vec2 bend) const {
  return glm::mix(glm::mix(startPoint_, bend, t), glm::mix(bend, endPoint_, t), t);
}

void BezierRewardFx::Update() {
  timer_ += FrameTime();
  for (size_t i = 0; i < icons_.size(); ++i) {
    const float t = (timer_ - kApart * static_cast<float>(i)) / length_;
    Image& icon = *icons_[i];
    icon.MoveTo(PointAt(std::clamp(t, 0.f, 1.f), bends_[i]));
    icon.layout.opacity = t < 0 || t >= 1 ? 0.f : 1.f;
    icon.layout.scale = std::min(1.f, 0.4f + 4 * t);
  }
  if (timer_ >= length_ && !std::exchange(hasArrived_, true)) {
    PlayMenuSound(claimedSFX_);
    if (arrival_) {
      arrival_->MoveTo(endPoint_);
      arrival_->particles.Play();
    }
    OnPlaybackFinished();
  }
  const bool allArrived = timer_ >= length_ + kApart * static_cast<float>(icons_.size());
  if (allArrived && (!arrival_ || !arrival_->particles.IsPlaying())) Release();
}

void BezierRewardFx::Serialize(Archive& ar) {
  ar("icons", icons_);
  ar.Optional("bezierPoint", bezierPoint_);
  ar.Optional("arrival", arrival_);
  ar("claimSFX", claimSFX_);
  ar("claimedSFX", claimedSFX_);
  ar("length", length_);
}

}  // namespace morvane::ui
