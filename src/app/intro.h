#pragma once
// The short piece of paper theatre with which the game opens. The start-up goes on behind it, and its last picture
// stays until the curtain falls.
#include "engine/scene/component.h"
#include "ui/sound/sounds.h"

namespace morvane::app {

class Intro final : public Component {
 public:
  void Play(bool withSound);
  bool IsPlaying() const;
  void Serialize(Archive& ar) override { ar("tune", tune_); }

 private:
  AudioClipWithVolumeConfig tune_;
};

}  // namespace morvane::app
