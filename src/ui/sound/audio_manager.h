#pragma once
// Music and the player's two switches. One track plays on, the next one fades in over it, and jingles push the music
// back while they last.
#include <random>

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

  void PlayMusic(const AudioClipWithVolumeConfig& track);  // what plays already plays on
  // The player has gone to another place. Its music takes over from that of the last place after ten seconds, so that
  // the old tune goes on when he only looks in.
  void EnterPlace(const AudioClipWithVolumeConfig& itsMusic);
  void PlayMusicOfPlace() { PlayMusic(place_); }  // after a battle
  void PlayMusicOneShot(const AudioClipWithVolumeConfig& jingle);
  // Which of several variants of a sound is heard. It is the same one for a whole frame, so that the mixer plays equal
  // blows once.
  size_t Choose(size_t count) const { return choice_ % count; }
  void FadeMusicVolume(float seconds, float volume) { mixer_.Fade(Bus::MusicGroup, volume, seconds); }

  void Step(float seconds);

 private:
  Mixer& mixer_;
  bool playsOnB_ = true;  // so that the first track plays on A
  Voice tracks_[2];
  SoundRef playing_;
  AudioClipWithVolumeConfig place_;
  float arrivalLeft_ = 0;  // seconds until the place's own tune is heard
  float crossFadeLeft_ = 0;
  float jingleLeft_ = 0;
  std::minstd_rand luck_;
  size_t choice_ = 0;
};

}  // namespace morvane::ui
