#pragma once
// Sounds as designers choose them: `enabledSound: click`, or `enabledSound: {clip: click, volume: 0.5}`.
#include <vector>

#include "engine/sound/mixer.h"
#include "foundation/storage/archive.h"

namespace morvane::engine {
class AudioSource;
}

namespace morvane::ui {

struct AudioClipWithVolumeConfig {
  SoundRef clip;
  float volume = 1;
  void Serialize(Archive& ar);
};

// Several sounds for the same thing, of which one is chosen each time.
struct SoundEvent {
  std::vector<AudioClipWithVolumeConfig> audioClips;

  void PlaySound(AudioSource& source) const;  // follows an object of the scene
  void PlayAsMenuSound() const;
  void Serialize(Archive& ar);
};

// Sounds of the interface are heard to their end, also when their screen closes.
void PlayMenuSound(const AudioClipWithVolumeConfig& sound);

}  // namespace morvane::ui
