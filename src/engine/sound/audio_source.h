#pragma once
// Plays sounds for an object, and falls silent with it.
#include <vector>

#include "engine/scene/component.h"
#include "engine/sound/mixer.h"

namespace morvane::engine {

class AudioSource final : public Component {
 public:
  SoundRef clip;
  float volume = 1;
  bool loop = false;
  bool playsAtOnce = false;  // whenever its object appears
  Bus bus = Bus::Effects;

  void Play();  // from the start
  void Stop();
  bool IsPlaying() const;
  // Beside what plays already.
  void PlayOneShot(SoundRef sound, float soundVolume = 1);

  void Serialize(Archive& ar) override;

 private:
  void OnEnable() override;
  void OnDisable() override;

  Voice voice_;
  std::vector<Voice> oneShots_;
};

}  // namespace morvane::engine
