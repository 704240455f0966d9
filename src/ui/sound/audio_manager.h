#pragma once
// Music and the player's two switches. One track plays on, the next one fades in over it, and jingles push the music
// back while they last.
#include "engine/sound/mixer.h"
#include "foundation/base/one.h"
#include "ui/sound/sounds.h"

namespace morvane::ui {

class AudioManager : public One<AudioManager> {
 public:
  explicit AudioManager(Mixer& mixer) : mixer_(mixer) {}

  void LoadAudioSettings();  // both switches, as the player left them
  void SetMusic(bool on) { mixer_.SetDecibels(Bus::Music, on ? 0 : kSilence); }
  void SetSfx(bool on) { mixer_.SetDecibels(Bus::Effects, on ? 0 : kSilence); }

  void PlayMusic(const AudioClipWithVolumeConfig& track);
  void PlayMusicOneShot(const AudioClipWithVolumeConfig& jingle);
  void FadeMusicVolume(float seconds, float volume) { mixer_.Fade(Bus::MusicGroup, volume, seconds); }

  void Step(float seconds);

 private:
  Mixer& mixer_;
  bool playsOnB_ = true;  // so that the first track plays on A
  Voice tracks_[2];
  float crossFadeLeft_ = 0;
  float jingleLeft_ = 0;
};

}  // namespace morvane::ui
