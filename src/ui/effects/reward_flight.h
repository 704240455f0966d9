#pragma once
// Icons that fly on a curve from where the player earned something to the counter that shows it.
#include <vector>

#include "engine/widgets/image.h"
#include "ui/effects/effect.h"

namespace morvane::ui {

class BezierRewardFx final : public FullScreenFX {
 public:
  // Both in pixels of the screen. What waits for the arrival is told when the first icon is there.
  void Init(glm::vec2 startPoint, glm::vec2 endPoint);
  void SetIcon(PictureRef icon);

  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  glm::vec2 PointAt(float t, glm::vec2 bend) const;

  std::vector<Part<Image>> icons_;
  Part<Widget> bezierPoint_;  // the curve leads past it; without one it bends at random
  Part<Burst> arrival_;
  AudioClipWithVolumeConfig claimSFX_, claimedSFX_;
  float length_ = 1;

  glm::vec2 startPoint_{0}, endPoint_{0};
  std::vector<glm::vec2> bends_;  // of each icon
  bool hasArrived_ = false;
};

}  // namespace morvane::ui
