#include "ui/sound/audio_manager.h"

#include <algorithm>

#include "foundation/storage/settings.h"

namespace morvane::ui {

void AudioManager::LoadAudioSettings() {
  const LocalSettingsManager* settings = LocalSettingsManager::Instance();
  if (!settings) return;
  SetMusic(settings->Music());
  SetSfx(settings->SFX());
}

static constexpr float kCrossFade = 0.35f;
static constexpr float kArrival = 10;

void AudioManager::PlayMusic(const AudioClipWithVolumeConfig& track) {
  if (!track.clip) return;
  arrivalLeft_ = 0;
  if (track.clip == playing_ && mixer_.IsPlaying(tracks_[playsOnB_])) return;
  playing_ = track.clip;
  playsOnB_ = !playsOnB_;
  const Bus bus = playsOnB_ ? Bus::MusicB : Bus::MusicA;
  Voice& voice = tracks_[playsOnB_];
  mixer_.Stop(voice);
  voice = mixer_.Play(*track.clip, bus, track.volume, true);
  mixer_.Fade(bus, 1, kCrossFade);
  mixer_.Fade(playsOnB_ ? Bus::MusicA : Bus::MusicB, 0, kCrossFade);
  crossFadeLeft_ = kCrossFade;
}

void AudioManager::EnterPlace(const AudioClipWithVolumeConfig& itsMusic) {
  const bool comesFromPlace = arrivalLeft_ > 0 || (playing_ && playing_ == place_.clip);
  place_ = itsMusic;
  if (comesFromPlace && playing_ != place_.clip) {
    arrivalLeft_ = kArrival;
  } else {
    PlayMusicOfPlace();
  }
}

void AudioManager::PlayMusicOneShot(const AudioClipWithVolumeConfig& jingle) {
  if (!jingle.clip) return;
  mixer_.Play(*jingle.clip, Bus::Jingles, jingle.volume);
  jingleLeft_ = std::max(mixer_.Length(*jingle.clip) - 0.25f, 0.01f);
  FadeMusicVolume(0.25f, 0.1f);
}

void AudioManager::Step(float seconds) {
  choice_ = luck_();
  if (arrivalLeft_ > 0 && (arrivalLeft_ -= seconds) <= 0) PlayMusicOfPlace();
  if (crossFadeLeft_ > 0) {
    crossFadeLeft_ -= seconds;
    if (crossFadeLeft_ <= 0) mixer_.Stop(tracks_[!playsOnB_]);  // nobody hears it any more
  }
  if (jingleLeft_ <= 0) return;
  jingleLeft_ -= seconds;
  if (jingleLeft_ <= 0) FadeMusicVolume(1, 1);
}

}  // namespace morvane::ui
